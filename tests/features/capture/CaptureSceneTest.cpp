#include "EventGame.h"
#include "features/capture/bots/CtBotService.h"
#include "features/capture/event/CaptureTerritoriesEvent.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/capture/ui/CtOwnerFaces.h"
#include "features/events/leaderboard/UserProfileService.h"
#include "services/core/ids/ContentNames.h"
#include "services/persistence/GameStateDataLayer.h"
#include "world/connections/DragCamera.h"
#include "world/economy/OpenHexCommand.h"

namespace mapwright {
namespace {

class CaptureSceneTest : public EventGame {
protected:
    CaptureSceneTest() {
        config.gameEventJson = R"({"settings": {"CT": {"delay": 86400, "duration": 259200, "startSector": 1}}})";
    }
    void Enter(std::string_view scene) {
        Do(fmt::format("scene {}", scene));
        tester->Run(15);
        ASSERT_EQ(application->scenes.Active()->name, scene);
    }
    std::vector<std::string> Owners() {
        std::vector<std::string> owners;
        for (auto& tile : Get<Map>().Tiles()) owners.push_back(tile.owner);
        return owners;
    }
    Vec2 PointOf(Hex hex) { return Get<DragCamera>().MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex)).point; }
};

}  // namespace

// A finger captures a hex for the event's coins, bots play on during an absence, and the main map stays as it was.
TEST_F(CaptureSceneTest, IsEnteredPlayedAndLeft) {
    Launch();
    const int mainHexes = Get<Map>().OpenCount();
    for (auto& member : Get<CaptureTerritoriesEvent>().DataLayer()->run.leaderBoardMemberData.members)
        if (member.difficultyType != "hard") member.avatarId = Get<UserProfileService>().AvatarId();
    Enter(Constants::Scene::CAPTURE_TERRITORIES);
    EXPECT_TRUE(Get<CtDataLayer>()->run.hasSeenStartAnimation);
    std::set<std::string> difficulties;
    for (auto& bot : Get<CtBotService>().Bots()) difficulties.insert(bot.Data().difficulty);
    EXPECT_THAT(difficulties, testing::ElementsAre("easy", "medium", "rival"));
    std::set<std::string> faces{Get<CtOwnerFaces>().Of(CtConstants::Global::PLAYER_ID)->avatar};
    for (auto& bot : Get<CtBotService>().Bots()) faces.insert(Get<CtOwnerFaces>().Of(bot.Data().botId)->avatar);
    EXPECT_EQ(faces.size(), 4u);
    const auto tiles = Get<Map>().Tiles();
    const Hex hex = std::ranges::find(tiles, true, &HexTile::allowOpen)->hex;
    auto& coins = Get<WalletService>().Coin();
    coins.Set(Get<OpenHexCommand>().Check(hex).price.amount);
    tester->Tap(PointOf(hex));
    EXPECT_EQ(Get<Map>().At(hex).owner, "Player");
    EXPECT_LT(coins.Count(), 3);

    const auto owners = Owners();
    Enter(Constants::Scene::GAMEPLAY);
    EXPECT_EQ(Get<Map>().OpenCount(), mainHexes);
    EXPECT_EQ(Get<GameStateDataLayer>().notes->openHexesOnLevelCount, 0) << "the island has yet to begin";
    SkipTime(hour);
    Enter(Constants::Scene::CAPTURE_TERRITORIES);
    EXPECT_NE(Owners(), owners) << "nobody played on";
}

TEST_F(CaptureSceneTest, RivalsPlayOnInTheBackgroundAndWhileTheDeviceSleeps) {
    Launch();
    Enter(Constants::Scene::CAPTURE_TERRITORIES);
    for (bool isAsleep : {false, true}) {
        const auto owners = Owners();
        if (isAsleep) {
            Do(fmt::format("sleep {}", 8 * hour));
        } else {
            Do("background");
            tester->Run(static_cast<float>(8 * hour));
            Do("foreground");
        }
        const auto after = Owners();
        EXPECT_NE(after, owners) << isAsleep;
        Do("background");
        Do("foreground");
        EXPECT_EQ(Owners(), after) << "nobody takes the turns of one absence twice";
    }
}

TEST_F(CaptureSceneTest, WhoLeavesAtOnceLosesNoLandToTheSameAbsenceAgain) {
    const auto lookIn = [this] {
        Do("scene CaptureTerritoriesEvent");
        while (application->scenes.Active()->name != Constants::Scene::CAPTURE_TERRITORIES) tester->Run(0.1f);
        const auto owners = Owners();
        Enter(Constants::Scene::GAMEPLAY);
        return owners;
    };
    Launch();
    const auto before = lookIn();
    SkipTime(8 * hour);
    const auto after = lookIn();
    EXPECT_NE(after, before);
    EXPECT_EQ(lookIn(), after);

    Enter(Constants::Scene::CAPTURE_TERRITORIES);
    Do("background");
    tester->Run(static_cast<float>(8 * hour));
    Do("foreground");
    const auto seen = Owners();
    Do("background");  // before the next frame
    Kill();
    Launch();
    EXPECT_EQ(lookIn(), seen);
}

// The background counts like a closed game. At the pace of the player's income, contestants would earn ten times more
// than this test allows.
TEST_F(CaptureSceneTest, ContestantsSpareWhoLeavesTheGameInTheBackground) {
    const auto earned = [this] {
        Amount sum = 0;
        for (auto& rival : Get<CtDataLayer>()->run.leaderBoardMemberData.GetBotsData())
            sum += rival.TotalCollectedCoins();
        return sum;
    };
    Launch();
    Enter(Constants::Scene::CAPTURE_TERRITORIES);
    constexpr Amount minuteOfIncome = 100'000'000;
    Get<CtDataLayer>()->run.gpm = minuteOfIncome;
    const auto before = earned();
    Do("background");
    tester->Run(static_cast<float>(8 * hour));
    Do("foreground");
    tester->Run(2);
    EXPECT_GT(earned(), before);
    EXPECT_LT(earned(), before + 1000 * minuteOfIncome);
}

// Whichever map the player is on when the run ends, and even if they haven't claimed the earnings.
TEST_F(CaptureSceneTest, WhatAnAbsenceEarnedCountsInItsOwnRun) {
    const auto passed = [this] { return *State("capture")["progress"].AsInteger(); };
    Launch();
    for (bool isOnTheMainMap : {false, true}) {
        SCOPED_TRACE(isOnTheMainMap);
        Enter(Constants::Scene::CAPTURE_TERRITORIES);
        EXPECT_EQ(State("offline")["coins"], Json(0)) << "the run before owes nothing";
        Get<CtDataLayer>()->run.gpm = 6000;
        const auto before = passed();
        Do("background");
        tester->Run(static_cast<float>(isOnTheMainMap ? 2 * hour : 3 * day));
        Do("foreground");
        tester->Run(2);
        if (!isOnTheMainMap) EXPECT_GT(passed(), before + 5000) << "the coins of the absence count";
        Enter(Constants::Scene::GAMEPLAY);
        if (isOnTheMainMap) SkipTime(3 * day);
        EXPECT_GT(passed(), before + 5000);

        SkipTime(day);
        EXPECT_EQ(passed(), 0) << "the next run has begun";
    }
}

}  // namespace mapwright
