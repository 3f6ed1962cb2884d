#include <gtest/gtest.h>

#include <set>

#include "app/GameWithoutWindow.h"
#include "debug/AutoPlayer.h"
#include "engine/data/TemporaryFolder.h"
#include "features/goals/GoalService.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "features/transport/Transport.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

using namespace mapwright;

// Once the whole island is open, no quest comes again, and every building is in the way of lines from the start.
TEST(Levels, NoGoalIsLostForWhoOpensTheWholeIslandFirst) {
    const auto levels = GameSettings::Load(Files()).levels.mainLevels;
    for (std::size_t i = 0; i < levels.size(); i += i < 5 ? 1 : 8) {
        SCOPED_TRACE(levels[i].name);
        TemporaryFolder data;
        LevelWithoutWindow played(levels[i].name, Files(data.Path()), 0);  // prices for a newcomer without cards
        auto& map = played.GetMap();
        for (int sector = 1; sector <= map.MaxSector(); ++sector) {
            if (sector > 1)
                ASSERT_TRUE(played.Get<TryUnlockSectorCommand>().TryUnlockSector(sector, UnlockMode::Force).IsDone());
            for (Hex hex : map.GetHexesForSector(sector))
                if (!map.At(hex).open) played.Get<OpenHexCommand>().OpenHexForFree(hex);
        }
        AutoPlayer player(played);
        EXPECT_TRUE(player.Play(10 * 60 * 60)) << player.Report();
    }
}

// The lessons about goals and items wait for these.
TEST(Levels, TheFirstOneHasAnEarlyGoalAndAnEarlyChestThatRaisesAnItem) {
    TemporaryFolder data;
    LevelWithoutWindow played("Level 1", Files(data.Path()));
    AutoPlayer player(played);
    player.Play(20);
    EXPECT_GE(played.Get<GoalService>().CompletedGoalsCount(), 1) << player.Report();
    player.Play(70);
    EXPECT_TRUE(std::ranges::any_of(played.Get<InventoryFeature>().Items(), &InventoryItem::Exists)) << player.Report();
}

TEST(Levels, TheFirstOnesWithTrainsAndBoatsAreWonWithThem) {
    for (auto* name : {"Level 32", "Level 33_1"}) {
        SCOPED_TRACE(name);
        TemporaryFolder data;
        LevelWithoutWindow played(name, Files(data.Path()), 0);  // at prices for a newcomer
        auto& transport = played.Get<Transport>();
        std::set<const Building*> served;
        AutoPlayer player(played.Scene(), [&](double seconds) {
            played.Play(seconds);
            for (auto& building : played.Get<Buildings>().All())
                if (auto* stop = transport.StorageAdapterOf(building); stop && !stop->IncomingCargo().empty())
                    served.insert(&building);
        });
        EXPECT_TRUE(player.Play(90 * 60) && !served.empty()) << player.Report();
        for (auto& [index, line] : transport.railroads.Railroads())
            EXPECT_TRUE(std::ranges::any_of(line.Placed(), [&](auto& part) { return served.contains(part.building); }))
                << "line " << index << "\n"
                << player.Report();
        for (auto& port : transport.ports.Ports())
            EXPECT_TRUE(port.IsReceivingPort() || served.contains(&port.building)) << player.Report();
    }
}

TEST(Levels, TheNextOneBeginsWithThePlayersCardsAndWithoutTheirCoins) {
    TemporaryFolder data;
    const Files files(data.Path());
    const auto settings = GameSettings::Load(files);
    const auto config = KwoWrapperGameConfig::Load(files);
    auto owned = [](GameWithoutWindow& game) {
        return std::ranges::count_if(game.Get<InventoryFeature>().Items(), &InventoryItem::Exists);
    };
    std::ptrdiff_t cards = 0;
    {
        GameWithoutWindow game(files, settings, config);
        AutoPlayer player(game);
        ASSERT_TRUE(player.Play(60 * 60)) << player.Report();
        cards = owned(game);
        ASSERT_TRUE(game.Get<GoalService>().TryFinishLevel().IsDone());
    }
    GameWithoutWindow game(files, settings, config);
    EXPECT_EQ(game.Get<LevelData>().name, "Level 31");
    EXPECT_EQ(game.Coins(), game.Get<LevelData>().moneyOnStart);
    EXPECT_GT(cards, 0);
    EXPECT_EQ(owned(game), cards);
}

TEST(Levels, CardsFromChestsMakeTheFirstOneShorter) {
    auto secondsFor = [](std::optional<double> secondsPerChest) {
        TemporaryFolder data;
        const Files files(data.Path());
        auto config = KwoWrapperGameConfig::Load(files);
        // The level's own goals would bring chests.
        config.levelGoalsJson = R"({"Level 1": {"goalInfos": [{"id": 1, "type": "OpenAllHexes"}]}})";
        LevelWithoutWindow played("Level 1", files, GameSettings::Load(files), config);
        AutoPlayer player(played);
        player.secondsPerChest = secondsPerChest;
        EXPECT_TRUE(player.Play(60 * 60));
        return played.Get<Buildings>().now;
    };
    EXPECT_LT(secondsFor(300), 0.9 * secondsFor({}));
}
