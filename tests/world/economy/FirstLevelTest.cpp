#include <gtest/gtest.h>

#include "debug/AutoPlayer.h"
#include "engine/data/TemporaryFolder.h"
#include "world/connections/ConnectionBlocker.h"

namespace mapwright {
namespace {

class FirstLevelTest : public testing::Test {
protected:
    TemporaryFolder folder;
    LevelWithoutWindow level{"Level 1", Files(folder.Path(), "assets")};
};

TEST_F(FirstLevelTest, IsFinishedInHalfAnHourWithoutLongWaits) {
    AutoPlayer player(level);
    EXPECT_TRUE(player.Play(30 * 60)) << player.Report();
    auto& deeds = player.Deeds();
    for (std::size_t i = 1; i < deeds.size(); ++i)
        EXPECT_LT(deeds[i].second - deeds[i - 1].second, deeds[i].second < 60 ? 20 : 90) << player.Report();
    EXPECT_EQ(level.GetMap().OpenCount(), std::ssize(level.GetMap().Tiles()));
}

// The tutorials name these hexes.
TEST_F(FirstLevelTest, HasTheHexesAndFreeLinesThatTutorialsNeed) {
    struct {
        Hex hex;
        int sector;
        BuildingTypes type;
    } places[] = {{{4, 8}, 1, BuildingTypes::Mine},       {{6, 6}, 1, BuildingTypes::Factory},
                  {{6, 8}, 1, BuildingTypes::City},       {{8, 9}, 1, BuildingTypes::Factory},
                  {{8, 6}, 1, BuildingTypes::Mine},       {{8, 11}, 2, BuildingTypes::Mine},
                  {{10, 9}, 2, BuildingTypes::Factory},   {{12, 7}, 2, BuildingTypes::Factory},
                  {{10, 7}, 2, BuildingTypes::Warehouse}, {{10, 5}, 3, BuildingTypes::Goal}};
    for (auto& [hex, sector, type] : places) {
        EXPECT_EQ(level.At(hex).Type(), type) << hex.q << ' ' << hex.r;
        EXPECT_EQ(level.GetMap().At(hex).sector, sector);
    }
    for (Hex hex : {Hex{5, 8}, {5, 7}, {6, 7}, {7, 6}, {7, 7}, {7, 8}, {8, 8}, {7, 9}})
        EXPECT_EQ(level.GetMap().At(hex).sector, 1);
    for (Hex hex : {Hex{11, 7}, {11, 8}, {9, 10}, {11, 9}}) EXPECT_EQ(level.GetMap().At(hex).sector, 2);
    for (Hex hex : {Hex{9, 6}, {9, 5}}) EXPECT_EQ(level.GetMap().At(hex).sector, 3);

    for (auto& tile : level.GetMap().Tiles()) level.Get<OpenHexCommand>().OpenHexForFree(tile.hex);
    std::pair<Hex, Hex> lines[] = {{{4, 8}, {6, 8}},  {{4, 8}, {6, 6}},   {{6, 6}, {6, 8}},   {{6, 6}, {8, 9}},
                                   {{8, 9}, {6, 8}},  {{8, 11}, {10, 9}}, {{10, 9}, {12, 7}}, {{12, 7}, {10, 7}},
                                   {{10, 7}, {6, 8}}, {{8, 6}, {10, 5}}};
    for (auto& [from, to] : lines)
        EXPECT_FALSE(IsConnectionIntersected(level.GetMap(), level.Get<Buildings>(), level.At(from), level.At(to)))
            << from.q << ' ' << from.r << " to " << to.q << ' ' << to.r;
}

}  // namespace
}  // namespace mapwright
