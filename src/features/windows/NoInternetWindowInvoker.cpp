#include "features/windows/NoInternetWindowInvoker.h"

#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Layouts.h"
#include "services/wrapper/NetworkReachabilityService.h"
#include "shell/ui/SecondTaps.h"

namespace mapwright {

Flow<> NoInternetWindowInvoker::WaitUntilAllowed(NetworkReachabilityService& network, Node& parent) {
    if (!network.IsGameBlocked()) co_return;
    auto& window = parent.GetStage().layouts.Build("NoInternetWindow", parent);
    auto tries = window.Find<Button>("TryAgain").Clicked.Connect([&network] { network.CheckAgain(); });
    auto changes = network.FollowReachability();
    while (network.IsGameBlocked()) co_await changes.Next();
    window.Remove();
    // The player may still be tapping "Try again".
    parent.LifeScope().Start(IgnoreTapsUnderFinger(parent.GetStage().Root()));
}

Flow<> NoInternetWindowInvoker::Guard(NetworkReachabilityService& network, Node& parent) {
    for (auto changes = network.FollowReachability();;) {
        co_await changes.Next();
        co_await WaitUntilAllowed(network, parent);
    }
}

}  // namespace mapwright
