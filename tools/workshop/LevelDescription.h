#pragma once
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "workshop/LevelWorkshop.h"
#include "workshop/Settlement.h"

namespace mapwright {

// A level when all has its place.
struct LaidOutLevel {
    const LevelPlan& plan;
    const Settlement& settlement;
    Hex city, firstMine;
    const std::vector<PriceAward>& rocketTasks;
};

// Its files.
LevelDraft Describe(const LaidOutLevel& level, const BuildingSettingProvider& kinds,
                    const ResourceSettingsProvider& resources);

// Of locked sectors, on a map where all has its place.
void PlaceSigns(SectorsSettings& sectors, const MapData& map);

}  // namespace mapwright
