#include "services/wrapper/NetworkReachabilityService.h"

#include "engine/device/DeviceEvents.h"
#include "services/wrapper/InternetReachabilityManager.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {

NetworkReachabilityService::NetworkReachabilityService(InternetReachabilityManager& manager, DeviceEvents& device,
                                                       const KwoWrapperGameConfig& config)
    : manager_(manager), config_(config) {
    scope_.Add(device.Paused.Connect([this](bool isPaused) {
        if (!isPaused) CheckAgain();
    }));
}

Flow<> NetworkReachabilityService::CheckNetwork() {
    co_await manager_.CheckInternetConnection();
    const bool isReachable = manager_.GetNetworkReachability() != NetworkReachability::NotReachable;
    if (isReachable != isReachable_.Get()) isReachable_.Set(isReachable);
}

void NetworkReachabilityService::CheckAgain() {
    if (!checking_.IsOver()) return;
    checking_ = scope_.Start(CheckNetwork());
}

bool NetworkReachabilityService::IsGameBlocked() const {
    return config_.blockGameWithoutInternet == 1 && !isReachable_.Get();
}

}  // namespace mapwright
