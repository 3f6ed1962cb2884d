#include "EventGame.h"
#include "Replaced.h"
#include "engine/widgets/Visuals.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaEvent.h"
#include "world/economy/GpmService.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/TilePriceCalculationService.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/map/MapSectors.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using Grid = SecretsOfTheSeaGrid;

TEST(SecretsOfTheSeaGridTest, AChestNeedsAllMissionsOfItsRowOrColumn) {
    struct Case {
        int chest;
        std::vector<int> missions;
    };
    for (auto& [chest, missions] :
         {Case{0, {1, 2, 3}}, Case{4, {13, 14, 15}}, Case{5, {1, 4, 7, 10, 13}}, Case{7, {3, 6, 9, 12, 15}}}) {
        Grid grid;
        for (int id : missions) {
            EXPECT_FALSE(grid.CanClaimChest(chest)) << chest;
            grid.ready |= Grid::BitOf(id);
            EXPECT_FALSE(grid.CanClaimChest(chest)) << "a mission that is only ready doesn't count";
            grid.claimed |= Grid::BitOf(id);
        }
        EXPECT_TRUE(grid.CanClaimChest(chest)) << chest;
        grid.takenChests = 1u << chest;
        EXPECT_EQ(grid.FirstChestToClaim(), -1);
    }
}

class SecretsOfTheSeaTest : public EventGame {
protected:
    SecretsOfTheSeaTest() {
        config.gameEventJson =
            R"({"settings": {"SecretsOfTheSea": {"delay": 86400, "duration": 259200, "startSector": 7}}})";
    }

    void Begin() {
        Launch();
        OpenSectors(7);
        ASSERT_EQ(Of("number"), Json(1));
    }
    void OpenChart() {
        Tap("SecretsOfTheSeaHudButton");
        ASSERT_EQ(TopWindow(), "SecretsOfTheSeaWindow");
    }
    void Complete(int first, int last) {
        Do(fmt::format("complete_missions {} {}", first, last));
        tester->Run(0.1f);
    }
    void Claim(int first, int last) {
        Complete(first, last);
        Do(fmt::format("claim_missions {} {}", first, last));
        tester->Run(1);
    }
    Json Of(std::string_view key) { return State("secrets")[key]; }
};

TEST_F(SecretsOfTheSeaTest, TheButtonStartsCountsDownAndMarksWhatIsReady) {
    Begin();
    EXPECT_EQ(TopWindow(), "") << "it doesn't greet in the middle of play";
    EXPECT_TRUE(Sees("SecretsOfTheSeaHudButton/StartLabel"));
    EXPECT_THAT(
        TakeAnalytics("event_"),
        ElementsAre(
            R"(event_is_available 0 0 {"event_name":"secrets_of_the_sea_1","event_type":"secrets_of_the_sea"})"));
    OpenChart();
    EXPECT_THAT(TakeAnalytics("event_"), ElementsAre(testing::StartsWith("event_started"),
                                                     testing::AllOf(testing::HasSubstr(R"("day_number":1)"),
                                                                    testing::EndsWith("SecretsOfTheSeaWindow"))));
    Tap("Close");
    EXPECT_EQ(TextOf("SecretsOfTheSeaHudButton/Timer"), "2d 13h");
    Complete(1, 2);
    EXPECT_EQ(TextOf("SecretsOfTheSeaHudButton/Badge"), "2");
    OpenChart();
    EXPECT_THAT(TakeAnalytics("event_"), testing::SizeIs(1)) << "it has started only once";
}

TEST_F(SecretsOfTheSeaTest, WhereLandIsDearAMissionPaysForIt) {
    config.secretsOfTheSeaConfigJson =
        Replaced(config.secretsOfTheSeaConfigJson, R"("minCoinReward": 500)", R"("minHexReward": 1000)");
    Begin();
    const auto price = State("hexPrice").AsFloat().value();
    ASSERT_GT(price, 0);
    const auto coins = Owned("currency_coins");
    Claim(9, 9);
    EXPECT_NEAR(static_cast<double>(Owned("currency_coins") - coins) / price, 0.3 * 1000, 5);
}

TEST_F(SecretsOfTheSeaTest, BetweenTwoRegionsAMissionPaysForTheLandOfTheNext) {
    config.secretsOfTheSeaConfigJson =
        Replaced(config.secretsOfTheSeaConfigJson, R"("minCoinReward": 500)", R"("minHexReward": 1000)");
    Begin();
    while (auto* hex = FindCheapestHex(Get<Map>(), Get<ITilePriceCalculationService>()))
        Get<OpenHexCommand>().OpenHexForFree(hex->hex, HexGiver::Tester);
    const auto coins = Owned("currency_coins");
    Claim(9, 9);
    const auto paid = static_cast<double>(Owned("currency_coins") - coins);
    ASSERT_EQ(Get<TryUnlockSectorCommand>().TryUnlockSector(Get<MapSectors>().Current() + 1, UnlockMode::Force),
              Refusal::None);
    EXPECT_NEAR(paid / State("hexPrice").AsFloat().value(), 0.3 * 1000, 5);
}

TEST_F(SecretsOfTheSeaTest, AMissionIsClaimedOnceAndSurvivesAKill) {
    Begin();
    OpenChart();
    Tap("Mission[8]/Tile");
    ASSERT_EQ(TopWindow(), "SecretsOfTheSeaGoalWindow");
    EXPECT_EQ(TextOf("SecretsOfTheSeaGoalWindow/Progress"), "0/10");
    Complete(9, 9);
    EXPECT_FALSE(Sees("Go"));
    const auto coins = Owned("currency_coins");
    told.Take();
    tester->Tap("SecretsOfTheSeaGoalWindow/Claim");
    EXPECT_GE(Owned("currency_coins"), coins + 150) << "0.3 minutes of the least income";
    EXPECT_LT(Owned("currency_coins"), coins + 300);
    EXPECT_THAT(TakeAnalytics("event_milestone"),
                ElementsAre(testing::HasSubstr("quest_completed_9_UpgradeCityNTimes")));
    Kill();
    Launch();
    EXPECT_EQ(Of("claimed"), Json(1));
    EXPECT_EQ(Of("ready"), Json::Array({1})) << "the player has been here today";
    EXPECT_EQ(TopWindow(), "") << "it greets only whom this run is new to";
    OpenChart();
    EXPECT_FALSE(Sees("Mission[8]/Tile"));
    EXPECT_TRUE(Sees("Mission[7]/Tile"));
}

TEST_F(SecretsOfTheSeaTest, AChestTellsWhatItHoldsUntilItsRowIsClaimed) {
    Begin();
    OpenChart();
    Complete(1, 3);
    Tap("Chest1");
    EXPECT_TRUE(Sees("Hint/Reward[0]"));
    Tap("Mission[0]/Tile");
    EXPECT_FALSE(Sees("Hint/Reward[0]"));
    Tap("SecretsOfTheSeaGoalWindow/Close");

    const auto crystals = Crystals();
    Claim(1, 3);
    tester->Tap("Chest1");
    Tap("Chest1");
    EXPECT_EQ(Crystals(), crystals + 25);
    EXPECT_EQ(Owned("mapwright_coin_pack1"), 1);
    EXPECT_FALSE(Sees("Hint/Reward[0]"));
    EXPECT_EQ(Of("chests"), Json(1));
}

TEST_F(SecretsOfTheSeaTest, TheWholeChartBringsTheFinalChestAndEndsTheRun) {
    Begin();
    OpenChart();
    Tap("FinalClaim");
    Claim(1, 15);
    EXPECT_FALSE(Sees("Mission[0]/Tile"));
    const auto crystals = Crystals();
    told.Take();
    tester->Tap("FinalClaim");
    EXPECT_GE(Crystals(), crystals + 300);
    EXPECT_THAT(
        TakeAnalytics("event_"),
        ElementsAre(testing::HasSubstr(R"("milestone_name":"chest_claimed_final")"),
                    testing::HasSubstr(
                        R"("completion_type":"full_complete","day_number":1,"quests_count":15,"chests_count":1)")));
    Get<Navigator>().CloseAll();
    SkipTime(3 * day);
    tester->Run(1);
    EXPECT_THAT(TakeAnalytics("event_result"), ElementsAre()) << "the run has had its result";
    EXPECT_EQ(Of("forgotten"), Json(16)) << "two things in each of eight chests";
}

TEST_F(SecretsOfTheSeaTest, WhatWasEarnedAndNotClaimedIsPaidOnceAfterTheEnd) {
    Begin();
    OpenChart();
    Claim(1, 2);
    Complete(3, 4);
    Tap("Mission[2]/Tile");
    SkipTime(3 * day);
    tester->Run(1);
    EXPECT_EQ(State("windows"), Json::Array({"SecretsOfTheSeaForgottenRewardsWindow"}));
    EXPECT_EQ(Of("forgotten"), Json(4)) << "two missions, and the chest of the row";

    Kill();
    Launch();
    ASSERT_EQ(TopWindow(), "SecretsOfTheSeaForgottenRewardsWindow");
    const auto crystals = Crystals();
    tester->Tap("SecretsOfTheSeaForgottenRewardsWindow/Claim");
    Kill();
    Launch();
    EXPECT_EQ(Crystals(), crystals + 25);
    EXPECT_EQ(Of("forgotten"), Json(0));
}

TEST_F(SecretsOfTheSeaTest, ANewRunBeginsAnewAndKeepsWhatWasForgotten) {
    auto& document = config.secretsOfTheSeaConfigJson;
    document = Replaced(document, R"("cycleStartNumber": 1)", R"("cycleStartNumber": 5)");
    Begin();
    EXPECT_EQ(Of("configIndex"), Json(0)) << "there is only one entry";
    Complete(1, 1);
    ComeBackAfter(4 * day);
    SkipTime(day);
    tester->Run(1);
    EXPECT_EQ(Of("number"), Json(2));
    EXPECT_EQ(Of("claimed"), Json(0));
    EXPECT_EQ(Of("forgotten"), Json(1));
    EXPECT_TRUE(Sees("SecretsOfTheSeaHudButton/ClaimLabel"));
}

TEST_F(SecretsOfTheSeaTest, AShorterDocumentLeavesARunItsMissions) {
    const auto shorter = config.secretsOfTheSeaConfigJson;
    const auto shipped = KwoWrapperGameConfig::Load(Files()).secretsOfTheSeaConfigJson;
    config.secretsOfTheSeaConfigJson = shipped;
    Begin();
    ASSERT_EQ(Of("configIndex"), Json(1));
    Complete(1, 15);
    const auto ready = Of("ready");
    Log::Capture log;
    for (auto& document : {shorter, shipped}) {
        config.secretsOfTheSeaConfigJson = document;
        ComeBackAfter(60);
        EXPECT_EQ(Of("ready"), ready);
    }
}

TEST_F(SecretsOfTheSeaTest, ABadDocumentGivesWayToTheShippedOne) {
    config.secretsOfTheSeaConfigJson = "{}";
    Log::Capture log;
    Begin();
    EXPECT_TRUE(log.Contains("cycleStartNumber is null"));
}

}  // namespace
}  // namespace mapwright
