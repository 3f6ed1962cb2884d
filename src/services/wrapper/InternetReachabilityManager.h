#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

struct PublisherSettings;

enum class NetworkReachability { NotReachable, CarrierDataNetwork, LocalAreaNetwork };

// Checks whether the device is online. Without an address to try, it counts as online, so that everybody can play.
class InternetReachabilityManager {
public:
    explicit InternetReachabilityManager(const PublisherSettings& settings) : settings_(settings) {}

    bool IsInternetStatusChecked() const { return isChecked_; }
    NetworkReachability GetNetworkReachability() const { return reachability_; }
    // Any answer from the address counts, even an error.
    Flow<> CheckInternetConnection();

private:
    const PublisherSettings& settings_;
    bool isChecked_ = false;
    NetworkReachability reachability_ = NetworkReachability::NotReachable;
};

}  // namespace mapwright
