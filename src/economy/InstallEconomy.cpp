#include "economy/InstallEconomy.h"

#include "core/GameSettings.h"
#include "economy/GoalBuilding.h"
#include "economy/GpmService.h"
#include "economy/MapQuestsFeature.h"
#include "economy/PriceIncrementDataLayer.h"
#include "economy/TryUnlockSectorCommand.h"
#include "economy/UpgradeBuildingCommand.h"
#include "engine/Container.h"
#include "engine/Files.h"
#include "persistence/GameStateDataLayer.h"

namespace mapwright {

void InstallEconomy(Container& scene) {
    auto& settings = scene.Get<GameSettings>();
    bool isMain = scene.Get<MapRules>().owners == HexOwners::PlayerOnly;
    scene.Keep(isMain ? BuildingSettingProvider::ForMainMap(settings)
                      : BuildingSettingProvider::ForCaptureTerritories(settings));
    scene.Keep(isMain ? ResourceSettingsProvider::ForMainMap(settings)
                      : ResourceSettingsProvider::ForCaptureTerritories(settings));
    scene.Keep(LoadCityConfig(scene.Get<Files>()));
    auto& gameState = scene.Get<GameStateDataLayer>();
    scene.Keep(SavedGpm{gameState->gpm, gameState->globalGpm});

    scene.Bind<EconomyBonuses>();
    scene.Bind<PriceIncrementDataLayer>();
    scene.Bind<Buildings>();
    scene.Bind<ResourcePriceCalculator>();
    scene.Bind<Cities>();
    scene.Bind<GpmService>();
    scene.Bind<GoalBuilding>();
    scene.Bind<BuildingUpgradePriceInfoProvider>();
    scene.Bind<UpgradeBuildingCommand>();
    scene.Bind<TryUnlockSectorCommand>();
    scene.Bind<MapQuestsFeature>();
}

}  // namespace mapwright
