#include "features/capture/ui/CtCurrencyContainerController.h"

#include "features/capture/machine/ui/CtRoyalMachineWindow.h"
#include "features/rewards/ui/ChestInfoWindow.h"
#include "features/rewards/ui/MainRewardWindow.h"

namespace mapwright {

bool CtCurrencyContainerController::CanGetMore(const ResourceStorage& storage) const {
    const auto kind = KindOf(storage.Resource());
    if (kind == ResourceKind::EventCoin) return navigator.HasWindow<CtRoyalMachineWindow>();
    return IsShopOpen() && (kind == ResourceKind::Crystal || kind == ResourceKind::EventToken);
}

void CtCurrencyContainerController::HandleBarClick(ResourceStorage& storage) {
    switch (KindOf(storage.Resource())) {
        case ResourceKind::EventCoin:
            return OpenOnce(OpenRoyalMachine());
        case ResourceKind::Crystal:
            return OpenOnce(OpenShop(ShopPosition::Crystal));
        default:
            return OpenOnce(OpenShop(ShopPosition::Coin));  // where the tokens are
    }
}

std::vector<ResourceKind> CtCurrencyContainerController::Bars(const Window* top) const {
    // Show no bars: gifts and chests seldom contain the event's currencies.
    if (dynamic_cast<const MainRewardWindow*>(top) || dynamic_cast<const ChestInfoWindow*>(top)) return {};
    auto bars = CurrencyContainerController::Bars(top);
    using enum ResourceKind;
    if (std::ranges::count(bars, Coin) > 0) return {EventCoin, Crystal, EventStar};
    return bars;
}

Flow<> CtCurrencyContainerController::OpenRoyalMachine() {
    co_await navigator.ShowWindowIfNotOpen<CtRoyalMachineWindow>();
}

}  // namespace mapwright
