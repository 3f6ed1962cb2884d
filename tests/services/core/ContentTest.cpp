#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "engine/data/Files.h"
#include "engine/data/Record.h"
#include "engine/data/TemporaryFolder.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/ids/ContentNames.h"
#include "world/economy/CityConfig.h"
#include "world/map/MapData.h"

namespace mapwright {
namespace {

// The content that players get: everything that one file names exists in the others.
class ContentTest : public testing::Test {
protected:
    ContentTest() {
        for (auto& address : files.List("Assets/Texts/en")) {
            const auto texts = Json::Parse(files.Read(address, "ContentTest").value()).value();
            for (auto& [key, text] : texts.GetMembers()) textKeys.insert(key);
        }
    }
    void ExpectText(std::string_view key) { EXPECT_TRUE(textKeys.contains(key)) << key; }

    TemporaryFolder folder;
    Files files{folder.Path(), "assets"};
    GameSettings settings = GameSettings::Load(files);
    std::set<std::string, std::less<>> textKeys;
};

TEST_F(ContentTest, GoodsCanBeMadeNamedAndSold) {
    auto resources = ResourceSettingsProvider::ForMainMap(settings);
    std::set<ResourceId> made;
    for (auto& building : settings.buildings.All()) {
        ExpectText(building.localizationNameKey);
        if (!IsProducer(building.buildingTypes)) continue;
        EXPECT_GE(building.levels.size(), 2u) << building.title;
        for (auto& ingredient : building.consumedResources)
            EXPECT_TRUE(made.contains(ingredient.resource)) << building.title << " needs what no building makes";
        auto* product = resources.TryGetResourceType(building.producedResource);
        ASSERT_TRUE(product) << building.title;
        ExpectText(product->localizationNameKey);
        EXPECT_GT(product->citySellAmount, 0) << product->title;
        made.insert(building.producedResource);
    }
    for (auto& currency : settings.globalResources.All()) ExpectText(currency.localizationNameKey);
    const auto cities = LoadCityConfig(files);
    for (auto& city : cities.All()) ExpectText(city.localizationNameKey);
}

TEST_F(ContentTest, LevelsStandOnKnownHexesWithKnownBuildings) {
    ASSERT_FALSE(settings.levels.mainLevels.empty());
    for (auto& level : settings.levels.mainLevels) {
        auto address = Constants::Path::MainLevelRelativePath(level.name);
        auto map = MapData::Parse(files.Read(address, "ContentTest").value_or(""), level.name);
        for (auto& building : map.buildings) {
            EXPECT_TRUE(FindAt(map.tiles, building.At())) << level.name << ' ' << building.q << ' ' << building.r;
            EXPECT_TRUE(settings.buildings.Find(building.resourceType)) << building.resourceType.Text();
        }
        EXPECT_TRUE(level.sectors.GetData(1)) << level.name;
        for (auto& look : level.mapData) ExpectText(look.headerNameKey);
    }
}

// Such a sign is as large as a hex and its neighbours.
TEST_F(ContentTest, NoSignThatSellsARegionHidesABuildingThatIsOpenByThen) {
    for (auto& level : settings.levels.mainLevels) {
        const auto address = Constants::Path::MainLevelRelativePath(level.name);
        const auto map = MapData::Parse(files.Read(address, "ContentTest").value_or(""), level.name);
        for (auto& building : map.buildings)
            for (int sector = FindAt(map.tiles, building.At())->sector + 1; auto* next = level.sectors.GetData(sector);
                 ++sector)
                for (Vec2 sign : next->centerHexes)
                    EXPECT_GT(building.At().Distance(FractionalHex(sign.x, sign.y).HexRound()), 1)
                        << level.name << ", sector " << sector;
    }
}

TEST_F(ContentTest, LayoutsLieInRoomsAndHaveANameEach) {
    std::set<std::filesystem::path> names;
    for (std::filesystem::path address : files.List("Assets/Layouts")) {
        EXPECT_NE(address.parent_path(), "Assets/Layouts") << address << " belongs in the folder of its module";
        EXPECT_TRUE(names.insert(address.filename()).second) << "another layout is called like " << address;
    }
}

TEST_F(ContentTest, EveryPictureThatAFileNamesIsThere) {
    const std::regex picture(R"(Assets/[^"]+\.(svg|png))");
    int count = 0;
    for (auto* folder : {"Assets/Animations", "Assets/Effects", "Assets/Layouts", "Assets/Settings"})
        for (auto& address : files.List(folder)) {
            const auto text = files.Read(address, "ContentTest").value();
            for (std::sregex_iterator found(text.begin(), text.end(), picture), end; found != end; ++found, ++count)
                EXPECT_TRUE(files.TryRead(found->str())) << address << " names " << found->str();
        }
    EXPECT_GT(count, 100);
}

}  // namespace
}  // namespace mapwright
