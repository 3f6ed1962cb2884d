#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

struct PublisherSettings;

enum class NetworkReachability { NotReachable, CarrierDataNetwork, LocalAreaNetwork };

// Whether the device is connected. Where there is no address to try, it counts as connected, so that nobody is kept
// from playing.
class InternetReachabilityManager {
public:
    explicit InternetReachabilityManager(const PublisherSettings& settings) : settings_(settings) {}

    bool IsInternetStatusChecked() const { return isChecked_; }
    NetworkReachability GetNetworkReachability() const { return reachability_; }
    // Any answer will do, even a refusal.
    Flow<> CheckInternetConnection();

private:
    const PublisherSettings& settings_;
    bool isChecked_ = false;
    NetworkReachability reachability_ = NetworkReachability::NotReachable;
};

}  // namespace mapwright
