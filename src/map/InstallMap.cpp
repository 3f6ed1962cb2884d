#include "map/InstallMap.h"

#include "core/LevelsSettings.h"
#include "engine/Container.h"
#include "engine/Files.h"
#include "map/MapColorPainter.h"
#include "map/MapRules.h"
#include "map/MapSectors.h"
#include "map/OpenHexCommand.h"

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
