#pragma once
#include "content/workshop/LevelWorkshop.h"
#include "content/workshop/Settlement.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"

namespace mapwright {

// A level in which everything has its place.
struct LaidOutLevel {
    const LevelPlan& plan;
    const Settlement& settlement;
    Hex city, firstMine;
    const std::vector<PriceAward>& rocketTasks;
};

// The contents of the level's files.
LevelDraft Describe(const LaidOutLevel& level, const BuildingSettingProvider& kinds,
                    const ResourceSettingsProvider& resources);

// Places the signs of locked sectors on a finished map.
void PlaceSigns(SectorsSettings& sectors, const MapData& map);

}  // namespace mapwright
