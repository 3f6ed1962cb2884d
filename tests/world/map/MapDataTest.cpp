#include <gtest/gtest.h>

#include "world/map/MapData.h"
#include "world/map/MapRules.h"

using namespace mapwright;

TEST(MapData, ReadsALevelOfEitherMap) {
    auto data =
        MapData::Parse(R"({"tiles": [{"q": 1, "r": 2, "open": true, "sector": 3}, {"q": 0, "r": 0, "sector": 1}],
        "buildings": [{"q": 1, "r": 2, "resourceType": "b1"}, {"q": 0, "r": 0, "resourceType": "b2"}],
        "warehousesData": [{"q": 1, "r": 2, "resourcesOnInit": [{"resourceType": "wood", "amount": 5}]}],
        "cityData": [{"name": "", "q": 1, "r": 2}, {"name": "Second", "q": 1, "r": 2}, {"q": 0, "r": 0}]})",
                       "Level 1");
    EXPECT_EQ(data.warehousesData[0].resourcesOnInit[0], (PriceAward{"wood", 5}));
    EXPECT_EQ(FindAt(data.cityData, {1, 2})->name, "");
    EXPECT_FALSE(FindAt(data.cityData, {0, 0})->name);
    EXPECT_EQ(FindAt(data.questsData, {1, 2}), nullptr);

    Map map;
    map.Load(data.Tiles());
    EXPECT_EQ(map.OpenCount(), 1);
    EXPECT_TRUE(map.At({1, 2}).open);
    EXPECT_EQ(map.MaxSector(), 3);

    map.Load(MapData::Parse(R"({"tiles": [{"q": 0, "r": 0, "sector": 1, "owner": "Player"},
        {"q": 1, "r": 0, "sector": 1, "owner": "Bot 1"}, {"q": 2, "r": 0, "sector": 1}]})",
                            "CT Level 1")
                 .Tiles());
    EXPECT_TRUE(EventMapRules().IsOwnedByPlayer(map.At({0, 0})));
    EXPECT_TRUE(map.At({1, 0}).open);
    EXPECT_FALSE(EventMapRules().IsOwnedByPlayer(map.At({1, 0})));
    EXPECT_FALSE(map.At({2, 0}).open);
}

TEST(MapData, RefusesBrokenLevels) {
    for (auto text : {"{\"tiles\": [", "{}", R"({"tiles": [{"sector": 100000}]})", R"({"tiles": [{"q": -2147483647}]})",
                      R"({"tiles": [{"q": 1, "r": 1}, {"q": 1, "r": 1, "open": true}]})"})
        EXPECT_THROW(MapData::Parse(text, "Level 9"), std::runtime_error) << text;
}
