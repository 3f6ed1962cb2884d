#include "SmallLevel.h"
#include "engine/base/Log.h"
#include "world/economy/TilePriceCalculationService.h"

namespace mapwright {
namespace {

class PricesTest : public testing::Test, protected SmallLevel {};

TEST_F(PricesTest, HexesAndSectorsFollowTheTableOfTheirLevel) {
    auto& level = Load();
    auto& tiles = level.Get<ITilePriceCalculationService>();
    struct {
        int sector, open;
        Amount price;
    } cases[] = {{1, 0, 2}, {1, 5, 12}, {2, 0, 100}, {2, 3, 142}, {9, 3, 142}};
    for (auto& [sector, open, price] : cases) EXPECT_EQ(tiles.CalculateCloseTilePrice(sector, open).amount, price);

    auto& sectors = level.Get<LevelSectorInfoProvider>();
    EXPECT_EQ(sectors.GetSectorOpenPrice(2).amount, 250);
    sectors.OnAllTilesOpenedInSector(1, 1234);
    EXPECT_EQ(sectors.GetSectorOpenPrice(2).amount, 2718);
    sectors.OnAllTilesOpenedInSector(1, 50'000'000'000);
    EXPECT_GT(sectors.GetSectorOpenPrice(2).amount, 99'000'000'000) << "beyond 32 bits";
    sectors.Clear();
    EXPECT_EQ(sectors.GetSectorOpenPrice(2).amount, 250);
}

TEST_F(PricesTest, ALevelWithoutATableHasBuiltInPrices) {
    TemporaryFolder folder;
    Files files(folder.Path() / "data", folder.Path());
    Log::Capture log;
    EXPECT_EQ(LevelSectorInfo::Load("Level 5", {}, files).ForSector(9), (SectorInfo{125, 6, 1200}));
    EXPECT_TRUE(log.Contains("LevelSectorInfo not found for level: Level 5."));
    KwoWrapperGameConfig config{.levelSectorInfoJson =
                                    R"({"Level 4": [{"tileBasePrice": "x"}], "Level 5": [{"tileBasePrice": 7}]})"};
    EXPECT_EQ(LevelSectorInfo::Load("Level 5", config, files).ForSector(2).tileBasePrice, 7);
    for (auto* mistake : {R"({"Level 5": [{"tileBasePrise": 7}]})", R"({"Level 5": [{"tileBasePrice": "x"}]})"}) {
        config.levelSectorInfoJson = mistake;
        EXPECT_EQ(LevelSectorInfo::Load("Level 5", config, files).ForSector(1).tileBasePrice, 1) << mistake;
    }
    config.levelSectorInfoJson = R"({"Level 5": [{"tileBasePrice": 0, "tilePriceIncrease": 9}]})";
    EXPECT_EQ(LevelSectorInfo::Load("Level 5", config, files).ForSector(1).tilePriceIncrease, 9) << "free on purpose";
}

TEST_F(PricesTest, OnTheEventMapTheHexesOfThePlayerCount) {
    MapData level;
    for (int q = 0; q < 4; ++q) {
        auto& tile = level.tiles.emplace_back();
        tile.q = q;
        tile.owner = q < 2 ? "Player" : q == 2 ? "Bot" : "";
    }
    Map map;
    map.Load(level.Tiles());
    PriceIncrementDataLayer increments(config, Files(), {});
    const LevelData ctLevel{.name = "CT Level 1"};
    CtPriceCalculationPriceService prices(map, ctLevel, {}, increments, config);
    EXPECT_EQ(prices.CalculateNextTilePrice(map.At({3, 0})).amount, 100);
    EXPECT_EQ(prices.CalculateNextTilePrice(map.At({2, 0})).amount, 500);
    map.SetOwner({3, 0}, "Player");
    EXPECT_EQ(prices.CalculateCloseTilePrice(1, 3).amount, 163);

    config.isNewCtHexPriceFormulaEnabled = 0;
    EXPECT_EQ(prices.CalculateCloseTilePrice(1, 5).amount, 134) << "1.05 x 1.05^5 x 100";
}

TEST(RoundToPosition, GivesWholeMultiplesAlsoOfLargePrices) {
    EXPECT_EQ(RoundToPosition(67'777'778, 10), 67'777'780);
    EXPECT_EQ(RoundToPosition(101, 5), 105);
}

}  // namespace
}  // namespace mapwright
