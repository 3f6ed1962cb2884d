#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "BuiltInConfig.h"
#include "app/LevelWithoutWindow.h"
#include "engine/data/Record.h"
#include "engine/data/TemporaryFolder.h"
#include "services/core/ids/ResourceIds.h"

namespace mapwright {

// A test's own level, 11 hexes wide, with a trade in wood and planks. Change its fields, then Load it; loading again
// continues from what was saved.
class SmallLevel {
public:
    GameSettings settings{
        .mapResources =
            ResourcesSettings{{{.guid = "wood", .citySellAmount = 5, .icon = "Assets/Pictures/Resources/logs.svg"},
                               {.guid = "planks", .citySellAmount = 20, .icon = "Assets/Pictures/Resources/boards.svg"},
                               {.guid = Constants::UserResource::CITY_EXP}}},
        .buildings = Catalogue<BuildingsSettings::BuildingData>{{
            {.guid = "Forest",
             .buildingTypes = BuildingTypes::Mine,
             .producedResource = "wood",
             .levels = {{.generatorInterval = 2.f}, {.price = {{"", 100}}, .generatorInterval = 1.f}}},
            {.guid = "Sawmill",
             .buildingTypes = BuildingTypes::Factory,
             .producedResource = "planks",
             .consumedResources = {{"wood", 2}},
             .levels = {{.generatorInterval = 3.f}}},
            {.guid = "Warehouse", .buildingTypes = BuildingTypes::Warehouse, .levels = {{.limit = 50}}},
            {.guid = "City",
             .buildingTypes = BuildingTypes::City,
             .exchangeResource = Constants::UserResource::CITY_EXP,
             .levels = {{}, {.price = {{"", 123}}, .tradeBonus = 20}}},
            {.guid = "Quest", .buildingTypes = BuildingTypes::Quest},
            {.guid = "Rocket", .buildingTypes = BuildingTypes::Goal},
            {.guid = "Mountains", .buildingTypes = BuildingTypes::Mountains},
            {.guid = "Track", .buildingTypes = BuildingTypes::Railroad},
            {.guid = "Station", .buildingTypes = BuildingTypes::RailroadStation},
            {.guid = "Tunnel", .buildingTypes = BuildingTypes::RailroadTunnel},
            {.guid = "Port", .buildingTypes = BuildingTypes::Port},
            {.guid = "Village", .buildingTypes = BuildingTypes::Village},
        }},
        .levels = {.mainLevels = {{.name = "Small", .moneyOnStart = 1000}}}};
    KwoWrapperGameConfig config;
    MapData map;
    std::string sectorPrices = R"([{"tileBasePrice": 1, "tilePriceIncrease": 1, "sectorOpenPrice": 0},
                                   {"tileBasePrice": 50, "tilePriceIncrease": 7, "sectorOpenPrice": 250}])";
    std::string goals = "{}";
    std::string softUpgrades = "[]";

    // All hexes around the middle, those of the first two rings open; everything from q = 3 on is sector 2.
    SmallLevel() {
        config = BuiltInConfig(Files(folder_.Path() / "data"));
        auto add = [&](Hex hex) {
            auto& tile = map.tiles.emplace_back();
            tile.q = hex.q;
            tile.r = hex.r;
            tile.open = hex.Length() <= 2;
            tile.sector = hex.q < 3 ? 1 : 2;
        };
        add({});
        for (Hex hex : Hex::Spiral({}, 5)) add(hex);
    }

    void Place(std::string kind, Hex hex) {
        auto& building = map.buildings.emplace_back();
        building.q = hex.q;
        building.r = hex.r;
        building.resourceType = std::move(kind);
    }

    void AddQuest(Hex hex, MapData::QuestData quest) {
        Place("Quest", hex);
        quest.q = hex.q;
        quest.r = hex.r;
        map.questsData.push_back(quest);
    }
    static MapData::ResourceItemData Goods(ResourceId resource, Amount amount) { return {{resource, amount}}; }

    void Close() { level_.reset(); }
    LevelWithoutWindow& Load() {
        Close();
        level_.emplace("Small", Write(), settings, config);
        return *level_;
    }

    // A module that puts this level in place of the real game's first one. All its buildings look alike.
    void Install(Container& scene) {
        Borrow("Assets/Animations");
        Borrow("Assets/Effects");
        Borrow("Assets/Models");
        std::vector kinds(settings.buildings.All().begin(), settings.buildings.All().end());
        for (auto& kind : kinds) kind.prefabReference = "Assets/Pictures/Buildings/sawmill.svg";
        settings.buildings = Catalogue<BuildingsSettings::BuildingData>(kinds);
        scene.Keep(Write());
        scene.Keep(config);
        scene.Keep(settings.levels.mainLevels.at(0));
        scene.Keep(BuildingSettingProvider::ForMainMap(settings));
        scene.Keep(ResourceSettingsProvider::ForMainMap(settings));
    }

private:
    void Borrow(std::string_view contentFolder) {
        const Files real(folder_.Path() / "data");
        for (auto& address : real.List(contentFolder))
            folder_.Write("assets" + address.substr(address.find('/')), *real.TryRead(address));
    }
    Files Write() {
        Borrow("Assets/Settings");
        Borrow("Assets/Config");
        folder_.Write("assets/Gamedesign/Levels/Small.json", WriteJson(map));
        folder_.Write("assets/Gamedesign/SectorInfo/Small.json", sectorPrices);
        folder_.Write("assets/Settings/Guides.json", "{}");
        folder_.Write("assets/Gamedesign/Goals/Small.json", goals);
        folder_.Write("assets/Gamedesign/SoftUpgrades/Small.json", softUpgrades);
        folder_.Write("assets/Settings/Cities.json", "[]");
        folder_.Write("assets/Settings/MapColors.json", "{}");
        folder_.Write("assets/Settings/Railroad.json", "{}");
        return Files(folder_.Path() / "data", folder_.Path() / "assets");
    }

    TemporaryFolder folder_;
    std::optional<LevelWithoutWindow> level_;
};

}  // namespace mapwright
