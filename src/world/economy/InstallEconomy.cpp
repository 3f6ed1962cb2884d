#include "world/economy/InstallEconomy.h"

#include "engine/data/Files.h"
#include "engine/flow/Container.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/persistence/GameStateDataLayer.h"
#include "world/economy/GoalBuilding.h"
#include "world/economy/GpmService.h"
#include "world/economy/MapQuestsFeature.h"
#include "world/economy/PriceIncrementDataLayer.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/economy/UpgradeBuildingCommand.h"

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
