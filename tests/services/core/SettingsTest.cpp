#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Record.h"
#include "engine/data/TemporaryFolder.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/ids/ResourceIds.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

ResourceType Resource(std::string_view guid, std::string title, ProductionType type = ResourceProductionTypes::NONE) {
    return {.title = std::move(title), .guid = guid, .productionType = type};
}

BuildingsSettings::BuildingData Building(std::string_view guid, std::string title, BuildingTypes type,
                                         ResourceId produced = {}) {
    return {.title = std::move(title), .guid = guid, .buildingTypes = type, .producedResource = produced};
}

auto Titles(const auto& records) {
    std::vector<std::string> titles;
    for (auto* record : records) titles.push_back(record->title);
    return titles;
}

std::string TitleOf(auto* record) { return record ? record->title : "none"; }

TEST(GameSettings, OfTwinsTheLogTells) {
    const TemporaryFolder content, data;
    content.Write("Settings/Buildings.json", R"([{"guid": "mill"}, {"guid": "sawmill"}, {"guid": "mill"}])");
    Log::Capture log;
    GameSettings::Load(Files(data.Path(), content.Path()));
    EXPECT_TRUE(log.Contains("Assets/Settings/Buildings.json: \"mill\" stands here twice"));
}

TEST(ResourceId, DocumentsMayNameItInWords) {
    const ResourceId coins = "currency_coins";
    const auto text = WriteJson(coins);
    EXPECT_EQ(coins, "currency_coins") << "writing changes nothing";
    EXPECT_EQ(ReadJson<ResourceId>(text), Constants::UserResource::COIN);
}

TEST(ResourceSettingsProvider, MapsAskTheirCataloguesInTheirOwnOrder) {
    GameSettings settings;
    settings.globalResources = ResourcesSettings({Resource("coin", "global coin"), Resource("both", "global")});
    settings.mapResources =
        ResourcesSettings({Resource("both", "map"), Resource("ore", "map ore", "Iron"),
                           Resource("wood", "map wood", "Forest"), Resource("ore", "second", "Iron")});
    settings.ctMapResources = ResourcesSettings({Resource("ore", "event ore", "Iron")});
    auto main = ResourceSettingsProvider::ForMainMap(settings);
    auto event = ResourceSettingsProvider::ForCaptureTerritories(settings);

    EXPECT_EQ(TitleOf(main.TryGetResourceType("both")), "global");
    EXPECT_EQ(TitleOf(event.TryGetResourceType("both")), "map");
    EXPECT_EQ(TitleOf(main.TryGetResourceType("ore")), "map ore");
    EXPECT_EQ(TitleOf(event.TryGetResourceType("ore")), "event ore");
    EXPECT_EQ(TitleOf(main.TryGetResourceType("")), "none");
    EXPECT_EQ(TitleOf(event.TryGetGlobalResourceType("ore")), "none");
    EXPECT_THAT(Titles(event.ResourceTypes()), ElementsAre("event ore", "map", "map wood", "global coin", "global"));

    auto titles = [](auto query) { return query.Select(&ResourceType::title).ToVector(); };
    EXPECT_THAT(titles(main.GetAllByProductionType("Iron")), ElementsAre("map ore", "second"));
    EXPECT_THAT(titles(event.GetAllByProductionType("Iron")), ElementsAre("event ore"));
    EXPECT_THAT(titles(event.GetAllByProductionType("Forest")), ElementsAre("map wood"));
    EXPECT_THAT(titles(main.GetAllByProductionType("None")), ElementsAre("map"));
}

TEST(BuildingSettingProvider, TheEventMapPrefersItsOwnKinds) {
    using enum BuildingTypes;
    GameSettings settings;
    settings.buildings = Catalogue<BuildingsSettings::BuildingData>(
        {Building("city", "main city", City), Building("mine", "main mine", Mine, "ore"),
         Building("smelter", "main smelter", Factory, "ore"), Building("port", "main port", Port)});
    settings.ctBuildings = Catalogue<BuildingsSettings::BuildingData>({Building("mine", "event mine", Mine, "ore")});
    auto main = BuildingSettingProvider::ForMainMap(settings);
    auto event = BuildingSettingProvider::ForCaptureTerritories(settings);

    EXPECT_EQ(TitleOf(main.GetByGuid("mine")), "main mine");
    EXPECT_EQ(TitleOf(event.GetByGuid("mine")), "event mine");
    EXPECT_EQ(TitleOf(event.GetByGuid("port")), "main port");
    EXPECT_EQ(TitleOf(event.GetByType(City)), "main city");
    EXPECT_EQ(TitleOf(main.GetDataByResource("ore")), "main mine");
    EXPECT_EQ(TitleOf(main.GetDataByResource("wood")), "none");
    EXPECT_EQ(event.GetAllByType(Mine).Count(), 1);
}

}  // namespace
}  // namespace mapwright
