#pragma once
#include <optional>

#include "engine/flow/Scope.h"
#include "engine/flow/Value.h"

namespace mapwright {

class InternetReachabilityManager;
class Node;
struct DeviceEvents;
struct KwoWrapperGameConfig;

// Knows whether the device is connected, and whether the game may be played without that. It looks again whenever the
// player comes back to the game.
class NetworkReachabilityService {
public:
    NetworkReachabilityService(InternetReachabilityManager& manager, DeviceEvents& device,
                               const KwoWrapperGameConfig& config);

    Flow<> CheckNetwork();
    bool IsGameBlocked() const;

    // While the game may not be played, a window with a button to look again covers the node.
    Flow<> WaitUntilAllowed(Node& parent);
    Flow<> Guard(Node& parent);  // the same for as long as the flow runs

private:
    void CheckAgain();

    InternetReachabilityManager& manager_;
    const KwoWrapperGameConfig& config_;
    Value<bool> isReachable_;
    std::optional<RunningFlow> checking_;
    Scope scope_;
};

}  // namespace mapwright
