#include "features/rewards/ui/InstallRewardWindows.h"

#include "features/rewards/inventory/InventoryNotificationService.h"
#include "features/rewards/names/RewardsTexts.h"
#include "features/rewards/ui/BuyResourcesWindow.h"
#include "features/rewards/ui/ChestInfoWindow.h"
#include "features/rewards/ui/ChestSprites.h"
#include "features/rewards/ui/ChestWindow.h"
#include "features/rewards/ui/InventoryWindow.h"
#include "features/rewards/ui/ItemUpgradeWindow.h"
#include "features/rewards/ui/MainRewardWindow.h"
#include "features/rewards/ui/RewardCardFactory.h"
#include "features/rewards/ui/RewardDescription.h"
#include "features/rewards/ui/ShopDoor.h"
#include "features/rewards/ui/SingleRewardWindow.h"
#include "features/rewards/ui/SliderProgressBar.h"
#include "services/core/resources/KnownResources.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/FreeScreen.h"
#include "shell/ui/HintPopupService.h"
#include "shell/ui/HudController.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

class RewardWindows : public IRewardWindows {
public:
    RewardWindows(Navigator& navigator, Late<FlyResourceController> flights, HintPopupService& hints, Stage& stage,
                  Scope& scene)
        : navigator_(navigator), flights_(flights), hints_(hints), stage_(stage), scene_(scene) {}

    Flow<ChestEnding> ShowChest(ChestViewData chest) override {
        const auto window = co_await Show<ChestWindow>(chest);
        co_return window->result;
    }
    Flow<> ShowRewards(RewardViewData rewards) override { co_await Show<MainRewardWindow>(rewards); }
    Flow<> RevealCards(std::vector<RewardData> cards, RewardViewData sum) override {
        co_await Show<SingleRewardWindow>(cards);
        co_await ShowRewards(sum);
    }
    void FlyFrom(std::optional<Vec2> start, ResourceId currency) override {
        scene_.Start(FlyAfterRewards(start.value_or(stage_.Size() / 2), currency));
    }

private:
    // Ends in the frame in which the window closes, so that the next window opens before the map can show through.
    template <class T, class Data>
    Flow<std::shared_ptr<T>> Show(Data data) {
        const auto window = co_await navigator_.ShowWindow<T>(data);
        while (window->State() != ScreenState::Hide) co_await window->StateChanged.Next();
        co_await EndOfFrame();
        co_return window;
    }

    // Waits until no reward window is open, so that nothing flies across a chest that was granted right after the
    // currency, or across the windows that follow.
    Flow<> FlyAfterRewards(Vec2 start, ResourceId currency) {
        for (int quiet = 0; quiet < framesForWhatFollows; quiet = IsShowingRewards() ? 0 : quiet + 1)
            co_await NextFrame();
        flights_->FlyFrom(start, currency);
        // Packs of coins have no counter, so tell the player that they wait in the shop, to be opened there.
        if (KindOf(currency) == ResourceKind::CoinPack)
            hints_.Show(Constants::Localization::Shop::WAITS_THERE, start, HintTone::Info,
                        HintPopupService::secondsForSentence);
    }
    bool IsShowingRewards() const {
        return navigator_.IsControllerActiveInHistory<ChestWindow>() ||
               navigator_.IsControllerActiveInHistory<SingleRewardWindow>() ||
               navigator_.IsControllerActiveInHistory<MainRewardWindow>();
    }

    Navigator& navigator_;
    Late<FlyResourceController> flights_;  // late: it asks the RewardService, which needs this, how cards look
    HintPopupService& hints_;
    Stage& stage_;
    Scope& scene_;
};

}  // namespace

void InstallRewardWindows(Container& scene) {
    auto& layouts = scene.Get<Layouts>();
    layouts.Register<ChestCard>();
    layouts.Register<ChestSprites>();
    layouts.Register<InventoryWindowCard>();
    layouts.Register<InventoryWindowItemsPanel>();
    layouts.Register<RewardDescription>();
    layouts.Register<ShiftCard>();
    layouts.Register<SliderProgressBar>();

    scene.Bind<RewardCardFactory>();
    scene.Bind<RewardWindows>().As<IRewardWindows>();
    scene.Bind<ShopDoor>();
    scene.Bind<UpgradeWindowServices>();

    BindWindow<ChestWindow>(scene, "ChestWindow", {.lazy = true, .hidesHud = true, .bars = {}});
    BindWindow<SingleRewardWindow>(scene, "SingleRewardWindow", {.lazy = true, .hidesHud = true, .bars = {}});
    BindWindow<MainRewardWindow>(scene, "MainRewardWindow", {.hidesHud = true, .bars = {}});
    BindWindow<ChestInfoWindow>(scene, "ChestInfoWindow", {.lazy = true});
    BindWindow<BuyResourcesWindow>(scene, "BuyResourcesWindow",
                                   {.lazy = true, .bars = {ResourceKind::Crystal, ResourceKind::Star}});
}

// Installs the windows and the HUD button of the player's items on the main map.
void InstallCollection(Container& scene) {
    scene.Bind<InventorySubPanelCurrencyContainerController>().As<ICurrencyContainerController>();
    using enum ResourceKind;
    BindWindow<InventoryWindow, IInventoryWindowController>(scene, "InventoryWindow", {.hidesHud = true});
    BindWindow<ItemUpgradeWindow, IItemUpgradeWindowController>(
        scene, "ItemUpgradeWindow", {.layout = "BaseUpgradeWindow", .bars = {Coin, Crystal, Star}});

    AddHudRow(scene, {.layout = std::string(HudRows::INVENTORY),
                      .side = HudSide::Bottom,
                      .order = 20,
                      .shown = [](HudController& rules) { return rules.IsShopAndInventoryShown(); },
                      .usable = [](HudController& rules) { return rules.IsShopAndInventoryUsable(); },
                      .badge = [](InventoryNotificationService& markers) { return markers.CountUpgradeMarkers(); },
                      .click = [](Navigator& navigator) { return navigator.Show<InventoryWindow>(); }});
}

}  // namespace mapwright
