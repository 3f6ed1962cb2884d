#include "CaptureGame.h"
#include "debug/InstallDebug.h"
#include "debug/console/Cheats.h"
#include "features/capture/bots/CtBotService.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/goals/GoalService.h"
#include "services/core/ids/ResourceIds.h"
#include "world/connections/DragCamera.h"
#include "world/economy/OpenHexCommand.h"

namespace mapwright {
namespace {

using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

constexpr std::string_view me = CtConstants::Global::PLAYER_ID;

class CaptureCheatsTest : public CaptureGame {
protected:
    CaptureCheatsTest() {
        modules = DebugModules();
        Enter();
    }
    const HexTile& First(auto condition) {
        const auto tiles = Get<Map>().Tiles();
        return *std::ranges::find_if(tiles, condition);
    }
    void TapHex(Hex hex) {
        Do(fmt::format("look {} {}", hex.q, hex.r));
        tester->Run(0.2f);
        Do(fmt::format("tap hex {} {}", hex.q, hex.r));
        tester->Run(0.2f);
    }
    // Chooses by hand in the open console, where "None" is the first choice.
    void PlayAs(int choice) {
        if (!Sees("Capture as bot")) Tap("Bot debugGroup/Expand");
        Tap("Capture as bot");
        Tap(fmt::format("Choice[{}]", choice));
        Tap("CloseConsole");
    }
    CtBot& Bot() { return Get<CtBotService>().Bots().front(); }
};

TEST_F(CaptureCheatsTest, GroupsStandInTheTestersOrder) {
    std::vector<std::string> names;
    for (auto& group : Get<Cheats>().Groups()) names.push_back(group.name);
    EXPECT_THAT(names,
                ElementsAre("RemoteConfig", "Game", "Tutorial", "Goals", "Level", "Leaderboard", "BattlePass", "Time",
                            "MapCoin", "Bot debug", "Camera", "ADs", "Advisors", "Progress", "Benchmark"));
}

TEST_F(CaptureCheatsTest, CurrenciesOfTheEventAreSetAndStepped) {
    const struct {
        std::string label, currency;
        Amount step;
    } rows[] = {{"Set Coins", "ct_currency_coins", 100'000},
                {"Set Stars", "ct_currency_stars", 5000},
                {"Set Book", "ct_currency_book", 100},
                {"Set Machine Token", "ct_currency_roulette_token", 100}};
    for (auto& row : rows) {
        Do(fmt::format("cheat Game/{} 250", row.label));
        EXPECT_EQ(Owned(row.currency), 250) << row.label;
        EXPECT_EQ(Do(fmt::format("cheat Game/{} +", row.label)), fmt::to_string(250 + row.step));
        Do(fmt::format("cheat Game/{} 30", row.label));
        for (int press = 0; press < 2; ++press) EXPECT_EQ(Do(fmt::format("cheat Game/{} -", row.label)), "0");
    }
    const Amount beyond32Bit = 3'000'000'000;
    EXPECT_THROW(Do(fmt::format("cheat Game/Set Book {}", beyond32Bit)), Commands::Error);
    Do(fmt::format("cheat Game/Set Coins {}", beyond32Bit));
    EXPECT_EQ(Owned("ct_currency_book"), 0);
    EXPECT_EQ(Owned("ct_currency_coins"), beyond32Bit);
}

TEST_F(CaptureCheatsTest, FreeLandAndThenAllButTheHomesBecomesThePlayers) {
    auto& map = Get<Map>();
    std::vector<std::string> losers;
    const auto captures = Get<Signals>().Get<CtMapOpenTileSignal>().Connect(
        [&](const CtMapOpenTileSignal& capture) { losers.emplace_back(capture.previousOwner); });
    Get<OpenHexCommand>().Capture(First([](auto& tile) { return !tile.open; }).hex, "bot_1");
    losers.clear();
    Do("cheat Game/Open free tiles");
    EXPECT_THAT(losers, Each(""));
    EXPECT_GT(map.OwnedCount("bot_1"), 1);
    losers.clear();
    Do("cheat Game/Open All");
    EXPECT_THAT(losers, testing::Contains("bot_1"));
    for (auto& tile : map.Tiles()) EXPECT_TRUE(tile.isHome || tile.owner == me);
    EXPECT_GT(map.OwnedCount("bot_1"), 0);
}

TEST_F(CaptureCheatsTest, TestersPlayABotUntilTheyChooseNone) {
    auto& map = Get<Map>();
    const Hex far = First([](auto& tile) { return !tile.open && !tile.allowOpen; }).hex;
    const Hex mine = First([](auto& tile) { return tile.allowOpen; }).hex;
    Get<OpenHexCommand>().OpenHexForFree(mine);
    const Hex home = First([](auto& tile) { return tile.owner == me && tile.isHome; }).hex;
    Do("open_console");
    PlayAs(2);
    for (Hex hex : {far, mine, home}) TapHex(hex);
    EXPECT_EQ(map.At(far).owner, "bot_2");
    EXPECT_EQ(map.At(mine).owner, "bot_2");
    EXPECT_EQ(map.At(home).owner, me);
    Tap("Open");
    PlayAs(0);
    Do("cheat Game/Set Coins 1000000000");
    const Hex next = First([](auto& tile) { return tile.allowOpen; }).hex;
    TapHex(next);
    EXPECT_EQ(map.At(next).owner, me);
}

TEST_F(CaptureCheatsTest, TheBuildingsOfBotsOpenOnlyForTesters) {
    auto& map = Get<Map>();
    const Hex theirs = First([&](auto& tile) { return tile.building >= 0 && tile.IsRivals() && !tile.isHome; }).hex;
    TapHex(theirs);
    EXPECT_FALSE(Sees("BuildingPopup"));
    Do("touch_bots 1");
    TapHex(theirs);
    EXPECT_TRUE(Sees("BuildingPopup"));
    EXPECT_TRUE(map.At(theirs).IsRivals());
}

TEST_F(CaptureCheatsTest, BotsActAndTellAboutThemselves) {
    const int turns = Bot().Data().turnCount;
    EXPECT_FALSE(Sees("CtDebugBotInfo"));
    Do("cheat Bot debug/Enable bot debug info 1");
    Do("cheat Bot debug/Highlight captured tiles 1");
    Do("cheat Bot debug/Force bot action");
    tester->Run(0.1f);
    EXPECT_EQ(Bot().Data().turnCount, turns + 1);
    const auto info = TextOf("CtDebugBotInfo/Info");
    EXPECT_THAT(info, HasSubstr(fmt::format("Bot {}\nCohort <color=", Bot().Data().botName)));
    EXPECT_THAT(info, HasSubstr(fmt::format("Turn Count {}", turns + 1)));
    Do("cheat Bot debug/Enable bot debug info 0");
    EXPECT_FALSE(Sees("CtDebugBotInfo"));
}

TEST_F(CaptureCheatsTest, StagesOfThePassAreCompletedOneByOneOrAtOnce) {
    auto& pass = Get<CtBattlePassEvent>();
    const int reached = pass.ReachedStageNumber();
    Do("cheat BattlePass/Complete One Stage");
    EXPECT_EQ(pass.ReachedStageNumber(), reached + 1);
    Do("cheat BattlePass/Complete All Stages");
    EXPECT_FALSE(pass.HasNextStage());
    Log::Capture log;
    Do("cheat BattlePass/Complete One Stage");
    EXPECT_TRUE(log.Contains("Stage index > AllStagesProgress.Count, aborting"));
}

TEST_F(CaptureCheatsTest, TheNextLevelBeginsWithNewContestants) {
    const auto level = Record().levelData.currentLevelName;
    const auto contestants = WriteJson(Record().run.leaderBoardMemberData);
    Do("cheat Leaderboard/Collected coins 5000");
    Do("next_level");
    tester->Run(5);
    EXPECT_NE(Record().levelData.currentLevelName, level);
    EXPECT_NE(WriteJson(Record().run.leaderBoardMemberData), contestants);
    EXPECT_EQ(Get<LeaderboardEvent>().Board().GetMyMember().Points(), 0);
    EXPECT_EQ(Record().run.botData.levelName, Record().levelData.currentLevelName);
    EXPECT_EQ(Get<CtBotService>().Bots().size(), 3u);
    Do("level " + level);
    tester->Run(5);
    EXPECT_EQ(Get<LevelData>().name, level) << "also one that is complete";
}

TEST_F(CaptureCheatsTest, CurrentGoalsAreFinishedFourAtATime) {
    auto& goals = Get<IGoalService>();
    const int before = goals.CompletedGoalsCount();
    Do("cheat Goals/Complete first goal");
    EXPECT_EQ(goals.CompletedGoalsCount(), before + 1);
    Do("cheat Goals/Complete current goals");
    EXPECT_EQ(goals.CompletedGoalsCount(), before + 5);
}

TEST_F(CaptureCheatsTest, ARollChangesWhatTheMachinesRowTells) {
    Do("cheat Game/Set Machine Token 100");
    const auto before = Do("cheat Game/Royal machine");
    Do("roll_machine 1");
    EXPECT_THAT(before, HasSubstr("reward id: 0"));
    EXPECT_THAT(Do("cheat Game/Royal machine"), HasSubstr("reward id: 1"));
}

}  // namespace
}  // namespace mapwright
