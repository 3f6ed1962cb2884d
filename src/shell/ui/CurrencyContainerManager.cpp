#include "shell/ui/CurrencyContainerManager.h"

#include "engine/nodes/Canvas.h"
#include "shell/ui/FlyResourceController.h"

namespace mapwright {

bool CurrencyContainerController::CanGetMore(const ResourceStorage& storage) const {
    const auto kind = KindOf(storage.Resource());
    return IsShopOpen() && (kind == ResourceKind::Coin || kind == ResourceKind::Crystal);
}

void CurrencyContainerController::HandleBarClick(ResourceStorage& storage) {
    const bool isCrystal = KindOf(storage.Resource()) == ResourceKind::Crystal;
    OpenOnce(OpenShop(isCrystal ? ShopPosition::Crystal : ShopPosition::Coin));
}

void CurrencyContainerController::OpenOnce(Flow<> opening) {
    if (opening_.IsOver()) opening_ = scope_.Start(std::move(opening));
}

Flow<> CurrencyContainerController::OpenShop(ShopPosition position) {
    ShopData data{"MainWindow", position};
    auto shop = co_await navigator.ShowWindowIfNotOpenAndHideCurrent<IShopWindow>(data);
    // Windows over the shop would hide the shelf.
    while (navigator.IsControllerActiveInHistory<IShopWindow>() && !navigator.TryGetTopScreen<IShopWindow>())
        navigator.Back();
    shop.window->ScrollToPosition(position);
}

CurrencyContainerManager::CurrencyContainerManager(UiHierarchyProvider& interface, ScreenStack& windows,
                                                   CoreFeaturesComposer& features, FlyResourceController& flights,
                                                   std::vector<ICurrencyContainerController*> controllers)
    : interface_(interface),
      windows_(windows),
      features_(features),
      flights_(flights),
      controllers_(std::move(controllers)) {}

void CurrencyContainerManager::Initialize() {
    interface_.currencyContainer.ForEach<CurrencyBar>([this](CurrencyBar& bar) {
        scope_.Add(bar.OnClick.Connect([this](ResourceStorage& storage) { HandleBarClick(storage); }));
    });
    scope_.Add(windows_.Changed.Connect([this] { ShowBars(); }));
    scope_.Add(features_.FeatureEnable.Connect([this] { ShowBars(); }));
    scope_.Add(flights_.AwaitedChanged.Connect([this] { ShowBars(); }));
    ShowBars();
}

void CurrencyContainerManager::ShowBars() {
    interface_.currencyContainer.ForEach<CurrencyBar>([this](CurrencyBar& bar) {
        auto* storage = bar.Storage();
        bar.node.SetActive(storage && (IsAskedFor(*storage) || IsAwaited(*storage)));
        bar.node.Find("Plus").SetActive(storage && HasPlus(*storage));
    });
}

bool CurrencyContainerManager::IsAskedFor(const ResourceStorage& storage) const {
    return std::ranges::count(InCharge().Bars(windows_.Current()), KindOf(storage.Resource())) > 0;
}

// Only a bar with a plus answers a tap.
bool CurrencyContainerManager::HasPlus(const ResourceStorage& storage) const {
    return IsAskedFor(storage) && !windows_.IsAnyOpen(&WindowOptions::locksCurrencyBars) &&
           InCharge().CanGetMore(storage);
}

// Other currencies fly to a button if their bar isn't visible.
bool CurrencyContainerManager::IsAwaited(const ResourceStorage& storage) const {
    using enum ResourceKind;
    const auto kind = KindOf(storage.Resource());
    return (kind == Coin || kind == EventCoin || kind == Crystal) && flights_.IsAwaited(kind);
}

// Fades only the plus signs: a lesson keeps the player from the shop, but not from reading what they have.
void CurrencyContainerManager::FadeWhileLocked() {
    if (interface_.currencyContainer.Get<Canvas>().IsDead() == isLocked_) return;
    isLocked_ = !isLocked_;
    interface_.currencyContainer.ForEach<CurrencyBar>(
        [this](CurrencyBar& bar) { bar.node.Find("Plus").alpha = isLocked_ ? Canvas::faint : 1; });
}

ICurrencyContainerController& CurrencyContainerManager::InCharge() const {
    auto canHandle = [this](auto* controller) { return controller->CanHandle(windows_.Current()); };
    return **std::ranges::find_if(controllers_ | std::views::reverse, canHandle);
}

void CurrencyContainerManager::HandleBarClick(ResourceStorage& storage) {
    if (HasPlus(storage)) InCharge().HandleBarClick(storage);
}

}  // namespace mapwright
