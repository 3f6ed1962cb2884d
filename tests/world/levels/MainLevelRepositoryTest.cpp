#include "services/persistence/DatabaseService.h"
#include "services/persistence/SaveService.h"
#include "world/levels/MainLevelRepository.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

using namespace mapwright;

namespace {

using Entries = std::vector<MainLevelRepository::Entry>;

struct LevelChainTest : testing::Test {
    LevelChainTest() {
        config.levelChain =
            R"({"data":[{"levelName":"A"},{"levelName":"B"},{"levelName":"Missing"},{"levelName":"C_1"}]})";
        for (auto* name : {"C", "A", "B_2"}) settings.mainLevels.push_back({.name = name});
    }
    TemporaryFolder folder;
    Files files{folder.Path(), folder.Path() / "assets"};
    DatabaseService database{folder.Path()};
    SaveService saves{database};
    LevelsSettings settings;
    KwoWrapperGameConfig config;
};

}  // namespace

TEST_F(LevelChainTest, GoesRoundWithoutItsBeginning) {
    MainLevelRepository levels(saves, files, settings, config);
    EXPECT_EQ(levels.CurrentLevelName(), "A");
    EXPECT_EQ(levels.TakeNextLevels(4), (Entries{{"B_2", 0}, {"C", 0}, {"B_2", 1}, {"C", 1}}));
    levels.SetNextLevel();
    levels.SetNextLevel();
    EXPECT_EQ(levels.TakePreviousLevels(5), (Entries{{"C", 0}, {"B_2", 0}, {"A", 0}}));
    EXPECT_EQ(levels.CycledIndex(), 2);
    levels.SetNextLevel();
    EXPECT_EQ(levels.CurrentLevelName(), "B_2");
    EXPECT_EQ(levels.CycledIndex(), 1);
    EXPECT_EQ(levels.TotalIndex(), 3);
    EXPECT_TRUE(levels.GetCompleteLevels().empty());
    EXPECT_EQ(levels.LevelsBehind(), (std::vector<std::string>{"A", "C"}));
    EXPECT_EQ(levels.TakePreviousLevels(3), (Entries{{"B_2", 1}, {"C", 0}, {"B_2", 0}}));
}

TEST_F(LevelChainTest, TheShippedOneServesWhereTheTunedOneIsOfNoUse) {
    folder.Write("assets/Config/levelChain.json", R"({"data":[{"levelName":"B"},{"levelName":"A"}]})");
    for (auto* mistake : {"{}", R"({"data":[{"levelName":"Missing"}]})", R"({"data":[{"levelName":"C"},0]})"}) {
        config.levelChain = mistake;
        Log::Capture log;
        EXPECT_EQ(MainLevelRepository(saves, files, settings, config).CurrentLevelName(), "B_2") << mistake;
        EXPECT_TRUE(log.Contains("levelChain"));
    }
}

TEST_F(LevelChainTest, ContinuesOnAnotherEditionOfTheSavedLevel) {
    database.WriteRaw({{"mainLevelData", R"({"currentLevelName":"B_1"})"}});
    EXPECT_EQ(MainLevelRepository(saves, files, settings, config).CurrentLevelName(), "B_2");
}

TEST_F(LevelChainTest, PlayersBeforeANewCycleStartFinishTheirLevelAndJoinTheCycleThere) {
    database.WriteRaw(
        {{"mainLevelData", R"({"currentLevelName":"B_2","currentNotCycledIndex":3,"levelCycleCount":1})"}});
    settings.mainLevels.push_back({.name = "D"});
    config.levelChain = R"({"data":[{"levelName":"A"},{"levelName":"B"},{"levelName":"C"},{"levelName":"D"}]})";
    config.levelChainCycleStartNumber = 3;
    MainLevelRepository levels(saves, files, settings, config);
    EXPECT_EQ(levels.CurrentLevelName(), "B_2");
    EXPECT_EQ(levels.TakeNextLevels(4), (Entries{{"C", 1}, {"D", 1}, {"C", 2}, {"D", 2}}));
    levels.SetNextLevel();
    EXPECT_EQ(levels.TakePreviousLevels(3), (Entries{{"C", 1}, {"B_2", 1}, {"D", 0}}));
    levels.SetNextLevel();
    levels.SetNextLevel();
    EXPECT_EQ(levels.TakePreviousLevels(2), (Entries{{"C", 2}, {"D", 1}}));
    EXPECT_EQ(levels.TotalIndex(), 6);
}

TEST_F(LevelChainTest, AnImpossibleCycleStartIsClamped) {
    config.levelChainCycleStartNumber = 99;
    MainLevelRepository levels(saves, files, settings, config);
    EXPECT_EQ(levels.TakeNextLevels(4), (Entries{{"B_2", 0}, {"C", 0}, {"C", 1}, {"C", 2}}));
}
