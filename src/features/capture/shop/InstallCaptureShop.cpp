#include "engine/data/AuthoredFile.h"
#include "features/capture/CaptureTexts.h"
#include "features/capture/shop/CtFreePacks.h"
#include "features/capture/shop/ui/CtShopWindow.h"
#include "features/offers/shop/InstallShop.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

// The event's shop sells tokens where the main map's shop sells coins. Tickets and crystals are the same in both.
ShopRules RulesOfEventShop(Container& scene) {
    auto read = [&files = scene.Get<Files>()](std::string_view address) {
        return ReadAuthoredFile<ShopShelves>(files, address, "CtShopPage");
    };
    auto shelves = read("Assets/Settings/Shop.json");
    shelves.shopCoinData = read("Assets/Settings/CtShop.json").shopCoinData;
    return {.shelves = std::move(shelves),
            .groups = {ShopCellGroup::Coins, ShopCellGroup::SkipTicket, ShopCellGroup::Crystals},
            .coinsHeaderKey = Constants::Localization::Shop::TOKENS_HEADER,
            .showsPacks = false};
}

Flow<> OpenShop(Navigator& navigator) {
    return navigator.Show<CtShopWindow>(ShopData{std::string(Constants::Analytics::WindowsName::MAIN_WINDOW)});
}

}  // namespace

void InstallCaptureShop(Container& scene) {
    scene.BindResultOf(RulesOfEventShop);
    scene.Bind<CtFreePacks>().As<IDailyPacks>();
    InstallShopPage(scene);
    using enum ResourceKind;
    BindWindow<CtShopWindow, IShopWindow>(scene, "CtShopWindow",
                                          {.hidesHud = true, .bars = {Crystal, Star, EventToken}});

    AddHudRow(scene, {.layout = std::string(HudRows::SHOP),
                      .side = HudSide::Bottom,
                      .order = 10,
                      .badge = [](CtFreePacks& packs) { return packs.Left() > 0; },
                      .click = OpenShop});
    AddStep(scene, Phase::Initialize, "CtShopPackManager", Make<CtFreePacks>);
}

}  // namespace mapwright
