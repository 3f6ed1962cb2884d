#pragma once
#include <string_view>

#include "services/core/catalogues/GameSettings.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/connections/ConnectionsService.h"

namespace mapwright {

// An open map for buildings that trade in wood and planks.
struct SmallMap {
    using BuildingData = BuildingsSettings::BuildingData;

    Catalogue<BuildingData> catalogue{{
        {.guid = "forest", .buildingTypes = BuildingTypes::Mine, .producedResource = "wood"},
        {.guid = "sawmill",
         .buildingTypes = BuildingTypes::Factory,
         .producedResource = "planks",
         .consumedResources = {{"wood", 1}}},
        {.guid = "warehouse", .buildingTypes = BuildingTypes::Warehouse},
        {.guid = "city", .buildingTypes = BuildingTypes::City, .maxOutTransfersCount = 0},
        {.guid = "quest", .buildingTypes = BuildingTypes::Quest, .maxOutTransfersCount = 0},
        {.guid = "mountains", .buildingTypes = BuildingTypes::Mountains},
    }};
    GameSettings settings{.mapResources = ResourcesSettings{{{.guid = "wood"}, {.guid = "planks"}}},
                          .buildings = catalogue};
    BuildingSettingProvider kinds = BuildingSettingProvider::ForMainMap(settings);
    ResourceSettingsProvider resources = ResourceSettingsProvider::ForMainMap(settings);
    CityConfig cities;
    EconomyBonuses bonuses;
    KwoWrapperGameConfig config;
    Signals signals;
    Map map;
    Buildings buildings{{map, signals, kinds, resources, cities, bonuses, config}};
    ConnectionsService connections{buildings, bonuses};

    explicit SmallMap(int radius = 5) {
        std::vector<HexTile> tiles{{.hex = {}, .open = true}};
        for (auto hex : Hex::Spiral({}, radius)) tiles.push_back({.hex = hex, .open = true});
        map.Load(tiles);
        buildings.now = 10;
    }

    Building& Build(std::string_view kind, Hex hex) {
        auto& building = buildings.Add(*kinds.GetByGuid(kind), hex);
        buildings.SetOpen(building);
        return building;
    }

    void Play(float seconds) {
        for (int i = 0; i < static_cast<int>(std::lround(seconds * 60)); ++i) {
            buildings.now += 1 / 60.0;
            connections.Tick();
        }
    }
};

}  // namespace mapwright
