#include "engine/data/Files.h"
#include "engine/flow/Commands.h"
#include "features/level_features/soft_upgrades/LevelUpgradesDataLayer.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "features/level_features/soft_upgrades/ui/PopupSoftUpgradesButton.h"
#include "features/level_features/soft_upgrades/ui/SoftUpgradeWindow.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "shell/ui/HudController.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/ExpectDone.h"
#include "world/levels/MapComposer.h"

namespace mapwright {
namespace {

SoftUpgradeCatalogue LoadMainCatalogue(Container& services) {
    const auto& level = services.Get<LevelData>().name;
    return SoftUpgradeCatalogue::Load(
        {.levelName = level,
         .tuned = services.Get<KwoWrapperGameConfig>().levelUpgradesJson,
         .address = Constants::Path::MainSoftUpgradeRelativePath(level),
         .currency = Constants::UserResource::COIN,
         .priceIncrement = services.Get<PriceIncrementDataLayer>().GetSoftUpgradePriceIncrement()},
        services.Get<Files>());
}

Json Describe(const SoftUpgradesService& upgrades) {
    auto bought = Json::Array(), free = Json::Array(), trade = Json::Object();
    int leftForCoins = 0;
    for (auto& item : upgrades.AllUpgrades()) {
        if (item.IsBought()) bought.Append(item.id);
        leftForCoins += !item.IsBought() && !item.CostsCrystals();
        if (upgrades.IsItemFree(item.id)) free.Append(item.id);
        if (item.type == UpgradeType::TradeBonusResource)
            trade.Set(item.resourceId.Text(), Json::Array({upgrades.GetTradeBonusForResource(item.resourceId),
                                                           upgrades.GetMaxTradeBonusForResource(item.resourceId)}));
    }
    return Json::Object({{"count", upgrades.LevelSoftUpgradesCount()},
                         {"bought", bought},
                         {"leftForCoins", leftForCoins},
                         {"free", free},
                         {"trade", trade},
                         {"mapCoins", upgrades.GetMapCoinsBonus()},
                         {"investor", upgrades.InvestorBonus()}});
}

void AddCommands(SoftUpgradesService& upgrades, Commands& commands, Scope& scope) {
    scope.Add(commands.AddState("upgrades", [&] { return Describe(upgrades); }));
    scope.Add(commands.Add("free_upgrades", "COUNT", [&](int count) { upgrades.SetNextItemsFree(count); }));
    scope.Add(commands.Add("buy_upgrade", "ID", [&](int id) { ExpectDone(upgrades.TryBuyItem({.id = id})); }));
}

}  // namespace

// Installs the rules of upgrades on either map. Bind that map's SoftUpgradeCatalogue and ISoftUpgradesRecord first, and
// add a step that calls `Restore`.
void InstallSoftUpgradeFeature(Container& scene) {
    scene.Bind<SoftUpgradesService>().As<IProgressSource>();
    AddStep(scene, Phase::Initialize, "SoftUpgradesService", Make<SoftUpgradesService>);
    AddStep(scene, Phase::StartLogic, "SoftUpgradesService", &SoftUpgradesService::StartLogic);
    AddStep(scene, Phase::StartLogic, anywhere, AddCommands);
}

void InstallSoftUpgradeRules(Container& scene) {
    scene.BindResultOf(LoadMainCatalogue);
    scene.Bind<LevelUpgradesDataLayer>().As<ISoftUpgradesRecord>();
    InstallSoftUpgradeFeature(scene);
    AddStep(scene, Phase::Initialize, "MapComposer", &SoftUpgradesService::Restore);
}

// Installs the views of upgrades on either map. Bind that map's window as BaseSoftUpgradeWindow.
void InstallSoftUpgradeViews(Container& scene) {
    scene.Get<Layouts>().Register<UpgradeItem>();
    scene.Bind<SoftUpgradeWindowServices>();
    scene.Bind<PopupSoftUpgradesButton>().As<IPopupSection>();
    AddHudRow(scene, {.layout = std::string(HudRows::UPGRADES),
                      .side = HudSide::Bottom,
                      .order = 40,
                      .shown = [](HudController& rules) { return rules.IsBarShown(); },
                      .usable = [](HudController& rules) { return rules.IsUpgradesUsable(); },
                      .badge = [](SoftUpgradesService& upgrades) { return upgrades.CanAnyUpgradeBeBought(); },
                      .click = [](Navigator& navigator) { return navigator.Show<BaseSoftUpgradeWindow>(); }});
}

void InstallSoftUpgradeUi(Container& scene) {
    InstallSoftUpgradeViews(scene);
    BindWindow<SoftUpgradeWindow, BaseSoftUpgradeWindow>(scene, "SoftUpgradeWindow");
}

}  // namespace mapwright
