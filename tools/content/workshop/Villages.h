#pragma once
#include "content/workshop/LevelWorkshop.h"
#include "services/core/catalogues/BuildingSettingProvider.h"

namespace mapwright {

// Gives each sector of a finished map the villages of its plan, in place of those it had; nothing else changes. They
// lie on free closed hexes: preferably apart from each other, a short walk from a producer, and not in the way of
// lines. Throws when a sector has no free closed hex left.
void PlaceVillages(MapData& map, const LevelPlan& plan, const BuildingSettingProvider& kinds);

}  // namespace mapwright
