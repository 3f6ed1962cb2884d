#include "world/map/Map.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "world/map/MapBorders.h"
#include "world/map/MapColorPainter.h"
#include "world/map/MapRules.h"
#include "world/map/Pathfinding.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

// A row of hexes from (0, 0) to the right.
std::vector<HexTile> Row(int length) {
    std::vector<HexTile> tiles;
    for (int q = 0; q < length; ++q) tiles.push_back({.hex = {q, 0}, .open = true});
    return tiles;
}

TEST(Map, KnowsWhatIsFree) {
    Map map;
    map.Load(Row(4));
    map.SetOpen({3, 0}, false);
    map.PlaceBuilding({0, 0}, 0, Occupant::HiddenBuilding);
    map.OccupyCell({0, 0});
    map.ReturnCell({0, 0});
    map.OccupyCell({1, 0});
    EXPECT_THAT(map.GetEmptyOpenCells(), ElementsAre(Hex(2, 0)));
    EXPECT_THAT(map.GetEmptyClosedCells(), ElementsAre(Hex(3, 0)));
    map.ReturnCell({1, 0});
    map.Open({3, 0});
    EXPECT_EQ(map.GetEmptyOpenCells().size(), 3u);
    EXPECT_TRUE(map.AreAllTilesOpenInSector(1));
    EXPECT_THROW(map.At({4, 0}), std::out_of_range);
}

TEST(Map, DrawsEdgesWhereSectorsAndLandEnd) {
    auto tiles = Row(1);
    for (Hex hex : Hex::Ring({}, 1)) tiles.push_back({.hex = hex, .sector = hex == Hex(1, 0) ? 2 : 1});
    Map map;
    map.Load(tiles);
    UpdateBorders(map);
    EXPECT_EQ(map.At({0, 0}).borders, 1) << "only towards the other sector";
    EXPECT_FALSE(map.At({0, 0}).water);
    EXPECT_TRUE(map.At({-1, 0}).water);
    EXPECT_FALSE(map.At({-1, 0}).HasEdge(0));
    EXPECT_TRUE(map.At({-1, 0}).HasEdge(3));
}

TEST(Map, IsPaintedByWhatItsHexesAre) {
    const Color locked{0.1f, 0, 0}, closed{0.2f, 0, 0}, meadow{0.3f, 0, 0}, builtOn{0.4f, 0, 0};
    auto tiles = Row(5);
    tiles[0].locked = true;
    tiles[1].open = false;
    Map map;
    map.Load(tiles);
    map.PlaceBuilding({3, 0}, 0, Occupant::Track);
    map.PlaceBuilding({4, 0}, 1, Occupant::Building);

    const MapColorSettings colors{
        .lockedTile = locked,
        .closedTileColors = {closed},
        .hexColors = {{.colorName = "Desert"},
                      {.colorName = "Meadow", .colors = {meadow}, .colorUnderBuilding = builtOn}}};
    const SectorsSettings sectors{{{.colorPresetName = "Meadow"}}};
    MapColorPainter painter(map, MainMapRules(), colors, sectors);
    painter.PaintAll();
    std::vector<Color> painted;
    for (auto& tile : map.Tiles()) painted.push_back(tile.color);
    EXPECT_THAT(painted, ElementsAre(locked, closed, meadow, builtOn, builtOn));

    map.Open({1, 0});
    EXPECT_EQ(map.At({1, 0}).color, meadow);
}

TEST(Map, WalkersCrossOpenHexesAndTracks) {
    Map map;
    map.Load(Row(4));
    auto path = FindPath(map, {0, 0}, {3, 0});
    ASSERT_TRUE(path);
    EXPECT_THAT(path->hexes, ElementsAre(Hex(0, 0), Hex(1, 0), Hex(2, 0), Hex(3, 0)));
    EXPECT_EQ(path->cost, 2 + 1 + 0);
    map.PlaceBuilding({1, 0}, 0, Occupant::Track);
    map.PlaceBuilding({3, 0}, 1, Occupant::Building);
    EXPECT_TRUE(FindPath(map, {0, 0}, {3, 0})) << "the ends may hold buildings";
    map.PlaceBuilding({2, 0}, 2, Occupant::Building);
    EXPECT_FALSE(FindPath(map, {0, 0}, {3, 0}));
    EXPECT_EQ(FindPath(map, {9, 9}, {9, 9})->hexes.size(), 1u);
}

}  // namespace
}  // namespace mapwright
