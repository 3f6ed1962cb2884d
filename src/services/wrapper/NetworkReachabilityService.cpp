#include "services/wrapper/NetworkReachabilityService.h"

#include "engine/run/Application.h"
#include "engine/widgets/Buttons.h"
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
    if (checking_ && !checking_->IsOver()) return;
    checking_ = scope_.Start(CheckNetwork());
}

bool NetworkReachabilityService::IsGameBlocked() const {
    return config_.blockGameWithoutInternet == 1 && !isReachable_.Get();
}

Flow<> NetworkReachabilityService::WaitUntilAllowed(Node& parent) {
    if (!IsGameBlocked()) co_return;
    auto& window = parent.GetStage().layouts.Build("NoInternetWindow", parent);
    auto& tryAgain = window.Find<Button>("TryAgain");
    auto tries = tryAgain.Clicked.Connect([this] { CheckAgain(); });
    auto changes = isReachable_.Follow();
    while (IsGameBlocked()) co_await changes.Next();
    window.Remove();
}

Flow<> NetworkReachabilityService::Guard(Node& parent) {
    for (auto changes = isReachable_.Follow();;) {
        co_await changes.Next();
        co_await WaitUntilAllowed(parent);
    }
}

}  // namespace mapwright
