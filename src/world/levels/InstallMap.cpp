#include "world/levels/InstallMap.h"

#include "engine/data/Files.h"
#include "engine/flow/Container.h"
#include "services/core/catalogues/LevelsSettings.h"
#include "world/economy/OpenHexCommand.h"
#include "world/map/MapColorPainter.h"
#include "world/map/MapRules.h"
#include "world/map/MapSectors.h"

namespace mapwright {

void InstallMap(Container& scene, const MapRules& rules) {
    scene.Keep(rules);
    scene.Give(scene.Get<LevelData>().sectors);
    scene.Keep(MapColorSettings::Load(scene.Get<Files>()));
    scene.Bind<Map>();
    scene.Bind<LevelSectorInfoProvider>();
    if (rules.owners == HexOwners::PlayerOnly)
        scene.Bind<TilePriceCalculationPriceService>().As<ITilePriceCalculationService>();
    scene.Bind<MapColorPainter>();
    scene.Bind<MapSectors>();
    scene.Bind<OpenHexCommand>();
}

}  // namespace mapwright
