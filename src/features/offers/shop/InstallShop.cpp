#include "features/offers/shop/InstallShop.h"

#include "engine/data/PlaceOfName.h"
#include "features/guides/GuideInvoker.h"
#include "features/offers/OffersTexts.h"
#include "features/offers/controller/OfferController.h"
#include "features/offers/shop/ui/ChestsShopCell.h"
#include "features/offers/shop/ui/ShopWindow.h"
#include "features/offers/ui/ItemOfferWindow.h"
#include "features/offers/ui/OfferCard.h"
#include "features/offers/ui/OfferPrice.h"
#include "features/offers/ui/ShopPackCellElement.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/wrapper/ReadTunedOrShipped.h"
#include "shell/ui/HudController.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

ShopRules RulesOfMainShop(Container& scene) {
    auto& files = scene.Get<Files>();
    return {.shelves = ReadAuthoredFile<ShopShelves>(files, "Assets/Settings/Shop.json", "ShopPage"),
            .groups = ReadTunedOrShipped<ShopVisibleData>(scene.Get<KwoWrapperGameConfig>(), files, "shopGroup",
                                                          [](auto& visible) { return !visible.VisibleItems.empty(); })
                          .VisibleItems,
            .coinsHeaderKey = Constants::Localization::Shop::COINS_HEADER};
}

// Warns of offers that wait for a window or guide that doesn't exist. The event's map lacks many of them, so only the
// main map checks this.
void WarnOfVainTriggers(OfferSettingsProvider& catalogue, Container& scene) {
    const auto guides = scene.GetAll<GuideInvoker>();
    const auto windows = scene.GetAll<WindowRow>();
    const auto canCome = [&](const OfferTrigger& trigger) {
        const auto isIt = [&](std::string_view name) { return name == trigger.name; };
        if (trigger.id == OfferTriggersId::AfterGuideTrigger)
            return std::ranges::any_of(guides, isIt, &GuideInvoker::name);
        return trigger.id != OfferTriggersId::WindowCloseTrigger ||
               std::ranges::any_of(windows, isIt, &WindowRow::catalogueName);
    };
    for (auto& offer : catalogue.Offers())
        for (auto& trigger : offer.offerTriggers)
            if (!canCome(trigger))
                Log::Warning("InstallShop", "{} waits for \"{}\", which the main map doesn't have{}", offer.offerId,
                             trigger.name, SeePlaceOf(trigger.name));
}

// The shop's button has a badge while something in the shop is free, or costs only an ad.
bool ShopHudMarker(ShopChestInfoProvider& chests, OfferController& offers) {
    return chests.IsFreeChestAvailable() || chests.IsFreeChestForAdsAvailable() || offers.TryGetFreeResource();
}

Flow<> OpenShop(Navigator& navigator) {
    return navigator.Show<ShopWindow>(ShopData{std::string(Constants::Analytics::WindowsName::MAIN_WINDOW)});
}

}  // namespace

void ShopVisibleData::Sift(const Sieve& sieve) {
    sieve.Keep("VisibleItems", VisibleItems,
               [](auto group) { return group >= ShopCellGroup::SkipTicket && group <= ShopCellGroup::Clocks; });
}

void InstallShopPage(Container& scene) {
    auto& layouts = scene.Get<Layouts>();
    layouts.Register<ChestsShopCell>();
    layouts.Register<OfferCard>();
    layouts.Register<OfferPrice>();
    layouts.Register<ShopPackCellElement>();
    scene.Bind<ShopPage>();
}

void InstallShop(Container& scene) {
    scene.BindResultOf(RulesOfMainShop);
    InstallShopPage(scene);

    using enum ResourceKind;
    BindWindow<ShopWindow, IShopWindow>(scene, "ShopWindow", {.hidesHud = true, .bars = {Coin, Crystal, Star}});
    BindWindow<ItemOfferWindow, IItemOfferWindow>(scene, "ItemOfferWindow", {.lazy = true});

    AddStep(scene, Phase::StartLogic, anywhere, WarnOfVainTriggers);
    AddHudRow(scene, {.layout = std::string(HudRows::SHOP),
                      .side = HudSide::Bottom,
                      .order = 10,
                      .shown = [](HudController& rules) { return rules.IsShopAndInventoryShown(); },
                      .usable = [](HudController& rules) { return rules.IsShopAndInventoryUsable(); },
                      .badge = ShopHudMarker,
                      .click = OpenShop});
}

}  // namespace mapwright
