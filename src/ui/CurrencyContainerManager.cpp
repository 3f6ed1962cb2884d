#include "ui/CurrencyContainerManager.h"

namespace mapwright {

void CurrencyContainerController::HandleBarClick(ResourceStorage& storage) {
    if (!features_.IsFeatureActive<IShopOpeningFeature>()) return;
    const auto kind = KindOf(storage.Resource());
    if (kind == ResourceKind::Crystal) scope_.Start(OpenShop(ShopPosition::Crystal));
    if (kind == ResourceKind::Coin) scope_.Start(OpenShop(ShopPosition::Coin));
}

Flow<> CurrencyContainerController::OpenShop(ShopPosition position) {
    auto shop = co_await navigator_.ShowWindowIfNotOpenAndHideCurrent<IShopWindow>(ShopData{"MainWindow", position});
    shop->ScrollToPosition(position);
}

CurrencyContainerManager::CurrencyContainerManager(UiHierarchyProvider& interface, ScreenStack& windows,
                                                   std::vector<ICurrencyContainerController*> controllers)
    : interface_(interface), windows_(windows), controllers_(std::move(controllers)) {}

void CurrencyContainerManager::Initialize() {
    interface_.currencyContainer.ForEach<CurrencyBar>([this](CurrencyBar& bar) {
        scope_.Add(bar.OnClick.Connect([this](ResourceStorage& storage) { HandleBarClick(storage); }));
    });
    scope_.Add(windows_.changed.Connect([this] { ShowBars(); }));
    ShowBars();
}

void CurrencyContainerManager::ShowBars() {
    const auto* top = windows_.Current();
    const auto bars = top ? top->Row().bars : WindowOptions().bars;
    interface_.currencyContainer.ForEach<CurrencyBar>([&](CurrencyBar& bar) {
        auto* storage = bar.Storage();
        bar.node.SetActive(storage && std::ranges::count(bars, KindOf(storage->Resource())) > 0);
    });
}

void CurrencyContainerManager::HandleBarClick(ResourceStorage& storage) {
    for (int place = 0; place < windows_.Count(); ++place)
        if (windows_.At(place)->Row().locksCurrencyBars) return;
    for (auto* controller : controllers_ | std::views::reverse)
        if (controller->CanHandle(windows_.Current())) return controller->HandleBarClick(storage);
}

}  // namespace mapwright
