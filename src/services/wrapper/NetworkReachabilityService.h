#pragma once
#include <optional>

#include "engine/flow/Scope.h"
#include "engine/flow/Value.h"

namespace mapwright {

class InternetReachabilityManager;
struct DeviceEvents;
struct KwoWrapperGameConfig;

// Knows whether the device is online, and whether the game may be played offline. It checks again whenever the player
// comes back to the game.
class NetworkReachabilityService {
public:
    NetworkReachabilityService(InternetReachabilityManager& manager, DeviceEvents& device,
                               const KwoWrapperGameConfig& config);

    Flow<> CheckNetwork();
    void CheckAgain();  // unless a check is already running
    bool IsReachable() const { return isReachable_.Get(); }
    bool IsGameBlocked() const;
    Value<bool>::Follower FollowReachability() { return isReachable_.Follow(); }

private:
    InternetReachabilityManager& manager_;
    const KwoWrapperGameConfig& config_;
    Value<bool> isReachable_;
    RunningFlow checking_;
    Scope scope_;
};

}  // namespace mapwright
