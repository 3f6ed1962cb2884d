#include "world/economy/InstallEconomy.h"

#include "engine/data/Files.h"
#include "engine/flow/Loop.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/persistence/GameStateDataLayer.h"
#include "world/economy/AdsService.h"
#include "world/economy/BuildingUpgradeReport.h"
#include "world/economy/GoalBuilding.h"
#include "world/economy/GpmService.h"
#include "world/economy/MapQuestsFeature.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/PriceIncrementDataLayer.h"
#include "world/economy/SkipTicketFeature.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/economy/UpgradeBuildingCommand.h"

namespace mapwright {

void InstallMainIncome(Container& scene) {
    scene.BindResultOf([](Container& services) {
        auto& gameState = services.Get<GameStateDataLayer>();
        return SavedGpm{gameState->gpm, gameState->globalGpm, gameState.notes->incomeCount};
    });
    scene.Bind<PriceIncrementDataLayer>();
    scene.Bind<TilePriceCalculationPriceService>().As<ITilePriceCalculationService>();
}

void InstallWallet(Container& application) { application.Bind<WalletService>(); }

void InstallEconomy(Container& scene) {
    auto& settings = scene.Get<GameSettings>();
    auto& rules = scene.Get<MapRules>();
    scene.Keep(rules.buildings(settings));
    scene.Keep(rules.resources(settings));
    scene.Keep(LoadCityConfig(scene.Get<Files>()));

    scene.Bind<LevelSectorInfoProvider>();
    scene.Bind<OpenHexCommand>();
    scene.Bind<EconomyBonuses>();
    scene.Bind<Buildings>();
    scene.Bind<ResourcePriceCalculator>();
    scene.Bind<Cities>();
    scene.Bind<GpmService>().As<IGpmService>();
    scene.Bind<GoalBuilding>();
    scene.Bind<BuildingUpgradePriceInfoProvider>();
    scene.Bind<UpgradeBuildingCommand>();
    scene.Bind<TryUnlockSectorCommand>();
    scene.Bind<MapQuestsFeature>();
    AddStep(scene, Phase::Initialize, "MapComposer.PostInitialize", &MapQuestsFeature::CalculateAwards);
    AddStep(scene, Phase::StartLogic, anywhere, &TryUnlockSectorCommand::TellOwedSectors);
    AddStep(scene, Phase::Tick, "Buildings", [](Buildings& buildings) { buildings.Advance(Loop::stepSeconds); });
}

void InstallAds(Container& scene) {
    scene.Bind<SkipTicketFeature>();
    scene.Bind<AdsService>();
    scene.Bind<BuildingUpgradeReport>();
    AddStep(scene, Phase::StartLogic, anywhere, Make<BuildingUpgradeReport>);
    AddStep(scene, Phase::Initialize, "SkipTicketFeature",
            [](RuntimeFeaturesComposer& features, SkipTicketFeature& tickets) {
                features.ActivateFeature(tickets, [&] { return tickets.CanBeEnabled(); });
            });
    AddStep(scene, Phase::StartCore, "AdsService",
            [](AdsService& ads, Map& map, const MapRules& rules, TryUnlockSectorCommand& sectors) {
                ads.StartOnMap(map, rules, sectors);
            });
}

}  // namespace mapwright
