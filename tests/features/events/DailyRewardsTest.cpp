#include <numeric>

#include "DailyGame.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

class DailyRewardsTest : public DailyGame {
protected:
    // The current day, the gifts that are ready, the number of the calendar, and the days of the calendars before it.
    std::string Standing() {
        auto& calendar = Calendar();
        return fmt::format("{}/{} of {}, {} before", calendar.CurrentDay(), calendar.ReadyToCollectRewardsCount(),
                           calendar.CurrentCycleIndex(), calendar.CycledDayIndex());
    }
    static void FlyTo(const char* zone) {
        setenv("TZ", zone, 1);  // its name needs three letters, or it counts as UTC
        tzset();
    }
    void ClaimDays() {
        const auto hidden = Get<RewardService>().HideWindows();
        Do("claim_days");
    }
};

TEST_F(DailyRewardsTest, ANewPlayerFindsAGiftAndAllQuestsOfBothPacks) {
    Launch();
    EXPECT_EQ(Standing(), "1/1 of 0, 0 before");
    EXPECT_EQ(TextOf("DailyRewardsHudButton/Badge"), "2") << "to have come is the first quest";
    EXPECT_EQ(Quests().Quests().CurrentGoals().size(), 11u);
    EXPECT_EQ(Weekly().Quests().CurrentGoals().size(), 15u);
    const auto told = TakeAnalytics("quest_");
    ASSERT_EQ(told.size(), 3u);
    EXPECT_EQ(
        told[0],
        R"(quest_done 1 0 {"name":"LoginInGameNTimes","type":"daily","quest_number":"5"} {"quest_pack_name":"Daily_Missions_1"})");
    EXPECT_THAT(told[1], AllOf(StartsWith(R"(quest_available 1 0 {"event_name":"MakeNPurchase, WatchRewardNTimes, )"),
                               testing::EndsWith(R"("type":"daily"} {"quest_pack_name":"Daily_Missions_1"})")));
    EXPECT_THAT(told[2], testing::EndsWith(R"("type":"weekly"} {"quest_pack_name":"Weekly_Missions_1"})"));
}

TEST_F(DailyRewardsTest, EachDayOfPlayReachesOneDayMore) {
    Launch();
    ComeBackAfter(hour);
    EXPECT_EQ(Standing(), "1/1 of 0, 0 before");
    ComeBackAfter(8 * day);
    EXPECT_EQ(Standing(), "2/2 of 0, 0 before");
    PassMidnight();
    EXPECT_EQ(Standing(), "3/3 of 0, 0 before");
    Do("background");
    MoveClocks(static_cast<double>(3 * day));
    Do("foreground");
    tester->Run(2);
    EXPECT_EQ(Standing(), "4/4 of 0, 0 before");
}

TEST_F(DailyRewardsTest, TheNextCalendarBeginsOnceAllDaysAreClaimed) {
    Launch();
    for (int night = 0; night < 14; ++night) PassMidnight();
    EXPECT_EQ(Standing(), "14/14 of 0, 0 before") << "it waits for the claims";
    ClaimDays();
    ComeBackAfter(60);
    EXPECT_EQ(Standing(), "0/0 of 1, 14 before");
    PassMidnight();
    EXPECT_EQ(Standing(), "1/1 of 1, 14 before");
    for (const auto* next : {"1/1 of 2, 28 before", "1/1 of 1, 42 before"}) {
        for (int night = 0; night < 13; ++night) PassMidnight();
        ClaimDays();
        PassMidnight();
        EXPECT_EQ(Standing(), next);
    }
}

TEST_F(DailyRewardsTest, GiftsAreClaimedTogetherOrOneByOneAndNeverTwice) {
    Launch();
    for (int night = 0; night < 3; ++night) PassMidnight();
    const auto crystals = Crystals(), stars = Owned("currency_stars");
    told.Take();
    OpenDaily();
    EXPECT_EQ(TextOf("DailyRewardsWindow/Title"), "Daily gifts");
    EXPECT_EQ(TextOf("Day[3]/Number"), "Day 4");
    Tap("Day[5]");
    EXPECT_TRUE(TakeAnalytics("daily_reward").empty());
    tester->Tap("Day[3]");
    Tap("Day[3]");
    EXPECT_EQ(Owned("currency_stars"), stars + 100);
    EXPECT_THAT(TakeAnalytics("daily_reward"),
                ElementsAre(R"(daily_reward_claimed 1 0 {"name":"currency_stars","count":"100","day_number":"4"})"));

    tester->Tap("DailyRewardsWindow/Claim");
    Kill();
    Launch();
    EXPECT_EQ(Standing(), "4/0 of 0, 0 before");
    EXPECT_EQ(Crystals(), crystals + 20);
    EXPECT_EQ(Owned("mapwright_coin_pack1"), 1);
}

TEST_F(DailyRewardsTest, ACalendarMayHaveBecomeShorter) {
    Launch();
    Kill({{"dailyRewardsData", R"({"dailyRewardsData":{"currentDay":20,"claimedIds":[1],"currentCycleIndex":4}})"}});
    Launch();
    EXPECT_EQ(Standing(), "14/13 of 4, 0 before") << "and there may be fewer of them, for a while";
    OpenDaily();
    EXPECT_TRUE(Sees("Day[13]"));
}

TEST_F(DailyRewardsTest, NoGiftIsTakenWhereOneOfThemCantBe) {
    Launch();
    auto& days = Calendar().Days();
    const auto crystals = Crystals();
    EXPECT_TRUE(Calendar().TryClaimReward(std::span(days).first(2), {}).IsRefused());
    EXPECT_EQ(Standing(), "1/1 of 0, 0 before");
    EXPECT_EQ(Crystals(), crystals);
}

TEST_F(DailyRewardsTest, AQuestPaysPointsAndPointsOpenChests) {
    Launch();
    ClaimDays();
    Do("complete_daily_quest 4");
    tester->Run(0.1f);
    told.Take();
    OpenDaily();
    EXPECT_EQ(TextOf("DailyRewardsWindow/Title"), "Daily quests");
    EXPECT_EQ(TextOf("DailyRewardsWindow/Timer"), "New quests in 13h 59m");
    tester->Tap("5 Goal Item/FinishButton");
    Tap("4 Goal Item/FinishButton");
    EXPECT_EQ(Quests().Points().Count(), 20);
    EXPECT_THAT(TakeAnalytics("quest_"), Contains(AllOf(StartsWith("quest_reward_claimed 1 0"),
                                                        HasSubstr(R"("points_claimed":"10","points_total":"20")"))));
    tester->Run(1);
    EXPECT_FALSE(Sees("4 Goal Item"));
    EXPECT_EQ(TextOf("DailyRewardsWindow/Counter"), "20");

    Tap("Milestone[1]");
    EXPECT_TRUE(Sees("Rewards/Body")) << "40 points are still far";
    tester->Tap("Milestone[0]");
    Tap("Milestone[0]");
    EXPECT_THAT(
        TakeAnalytics("quest_chest"),
        ElementsAre(R"(quest_chest_claimed 1 0 {"name":"1","type":"daily"} )"
                    R"({"quest_pack_name":"Daily_Missions_1","points":"20","rewards_list":"mapwright_coin_pack1_1"})"));

    Kill();
    Launch();
    EXPECT_EQ(Owned("mapwright_coin_pack1"), 1);
    EXPECT_EQ(Quests().Points().Count(), 20);
    EXPECT_EQ(Quests().UnclaimedMilestonesCount(), 0);
    OpenDaily();
    tester->ScrollTo("4 Goal Item");
    EXPECT_TRUE(Sees("4 Goal Item/CheckMark"));
    EXPECT_FALSE(Sees("4 Goal Item/FinishButton"));
}

TEST_F(DailyRewardsTest, ANewDayBringsTheNextPackAndANewWeekTheNextWeeksPack) {
    Launch();
    Do("complete_daily_quest 1");
    Do("complete_weekly_quest 1");
    for (auto* claim : {"claim_daily_quest 1", "claim_weekly_quest 1", "claim_daily_quest 5"}) Do(claim);
    ComeBackAfter(hour);
    EXPECT_EQ(Quests().Quests().FinishedGoals().size(), 2u);
    EXPECT_EQ(Weekly().Quests().FindRunning(4)->Progress(), 2) << "quests of the day count for the week";
    EXPECT_EQ(Quests().Points().Count(), 80);

    ComeBackAfter(day);
    EXPECT_EQ(Quests().CurrentCycleIndex(), 1);
    EXPECT_EQ(Quests().Points().Count(), 0);
    EXPECT_TRUE(Quests().Quests().FinishedGoals().empty());
    EXPECT_EQ(Weekly().Points().Count(), 100);
    for (int pack : {2, 3, 1, 2, 3}) {
        EXPECT_EQ(Weekly().CurrentCycleIndex(), 0);
        PassMidnight();
        EXPECT_EQ(Quests().CurrentCycleIndex(), pack);
    }
    PassMidnight();
    EXPECT_EQ(Weekly().CurrentCycleIndex(), 1);
    EXPECT_EQ(Weekly().Points().Count(), 0);
}

TEST_F(DailyRewardsTest, AClockThatIsWrongForAStartOrTwoTakesNoQuests) {
    Launch();
    ComeBackAfter(5 * day);
    ComeBackAfter(day);
    for (auto* claim :
         {"complete_daily_quest 1", "claim_daily_quest 1", "complete_weekly_quest 1", "claim_weekly_quest 1"})
        Do(claim);
    const auto standing = [this] { return std::pair(Quests().Points().Count(), Weekly().Points().Count()); };
    const auto before = standing();
    for (auto& starts : {std::vector{-1}, {-4, 1}, {4}, {1}, {2}, {1, 3}}) {
        for (int days : starts) {
            ComeBackAfter(days * day);
            ASSERT_EQ(Quests().Points().Count(), 0);
        }
        ComeBackAfter(-std::accumulate(starts.begin(), starts.end(), 0) * day);
        EXPECT_EQ(standing(), before) << starts.size() << " of up to " << starts.back();
    }

    ComeBackAfter(day);
    for (auto* claim : {"complete_weekly_quest 1", "claim_weekly_quest 1"}) Do(claim);
    const auto ofNextWeek = standing().second;
    ComeBackAfter(4 * day);
    EXPECT_EQ(standing().second, ofNextWeek) << "what a clock ahead had begun doesn't come in its time";
}

TEST_F(DailyRewardsTest, QuestsThatWaitToBeClaimedOutlastAClockThatIsWrongForAStart) {
    Launch();
    ComeBackAfter(6 * day + 6 * hour);
    Do("complete_daily_quest 1");
    Do("complete_weekly_quest 1");
    const auto waiting = [this] {
        return std::pair(Quests().ReadyToCollectQuestsCount(), Weekly().ReadyToCollectQuestsCount());
    };
    const auto before = waiting();
    for (int hours : {-12, 10, 24, 48}) {
        ComeBackAfter(hours * hour);
        ComeBackAfter(-hours * hour);
        EXPECT_EQ(waiting(), before) << hours << " hours ahead";
    }
}

TEST_F(DailyRewardsTest, EachDayHasItsOwnQuestsAlsoAfterAClockThatWasAhead) {
    Launch();
    ComeBackAfter(2 * day);
    ComeBackAfter(-day);
    Do("claim_daily_quest 5");
    ASSERT_GT(Quests().Points().Count(), 0);
    ComeBackAfter(day);
    EXPECT_EQ(Quests().Points().Count(), 0);
}

TEST_F(DailyRewardsTest, WhoFliesWestOnTheLastDayOfTheWeekKeepsItsQuests) {
    Launch();
    ComeBackAfter(6 * day);
    const auto pack = Weekly().CurrentCycleIndex();
    FlyTo("XYZ8");
    ComeBackAfter(hour);
    EXPECT_EQ(Weekly().CurrentCycleIndex(), pack);
}

TEST_F(DailyRewardsTest, WhoFliesBackToYesterdayFindsTodaysQuestsAgainAtMidnight) {
    FlyTo("XYZ-9");
    Launch();
    Do("claim_daily_quest 5");
    ComeBackAfter(6 * hour);
    Do("complete_daily_quest 1");
    const auto ready = Quests().ReadyToCollectQuestsCount();
    FlyTo("XYZ8");
    ComeBackAfter(10 * hour);
    ClaimDays();
    OpenDaily();
    told.Take();
    PassMidnight();
    EXPECT_EQ(Quests().ReadyToCollectQuestsCount(), ready);
    EXPECT_THAT(TakeAnalytics("quest_"), IsEmpty()) << "they were told when they began";
    EXPECT_EQ(TextOf("DailyRewardsWindow/Timer"), "New quests in 23h 59m");
}

TEST_F(DailyRewardsTest, AJourneyRoundTheWorldBringsNoGiftsAndDropsNoQuests) {
    Launch();
    const auto gifts = Calendar().ReadyToCollectRewardsCount();
    int newPacks = 0;
    for (auto* zone : {"XYZ-10", "XYZ8", "XYZ-14", "XYZ12", "XYZ-14", "XYZ12", "UTC"}) {
        FlyTo(zone);
        const auto pack = State("daily")["quests"]["pack"];
        ComeBackAfter(60);
        newPacks += State("daily")["quests"]["pack"] != pack;
    }
    EXPECT_LE(Calendar().ReadyToCollectRewardsCount(), gifts + 1) << "once it was tomorrow already";
    EXPECT_LE(newPacks, 1);
}

TEST_F(DailyRewardsTest, TheWeeksTimerCountsItsRemainingDays) {
    Launch();
    EXPECT_EQ(Weekly().ResetTime() - Quests().ResetTime(), 6 * day);
    ComeBackAfter(6 * day);
    EXPECT_EQ(Weekly().ResetTime(), Quests().ResetTime());
    constexpr int differentDays = 5;
    EXPECT_EQ(Weekly().Quests().FindRunning(differentDays)->Progress(), 2) << "days away don't count";
}

TEST_F(DailyRewardsTest, AnOpenWindowFollowsMidnight) {
    Launch();
    ClaimDays();
    OpenDaily();
    Tap("5 Goal Item/FinishButton");
    PassMidnight();
    EXPECT_EQ(TextOf("DailyRewardsWindow/Counter"), "0");
    tester->ScrollTo("5 Goal Item");
    EXPECT_TRUE(Sees("5 Goal Item/FinishButton"));
    Tap("DailyRewardsButton");
    EXPECT_TRUE(Sees("Day[0]/Collected"));
    EXPECT_TRUE(Sees("Day[1]/Glow"));
}

TEST_F(DailyRewardsTest, AQuestForCoinsGrowsWithTheLevelsUntilTheGameStartsAgain) {
    Launch();
    Get<FinishLevelCommand>().ForceCompleteLevels(12);
    tester->Run(5);
    PassMidnight();
    constexpr int earnCoins = 9;
    EXPECT_GT(Quests().Quests().FindRunning(earnCoins)->Target(), 2'000'000);
    ComeBackAfter(60);
    EXPECT_EQ(Quests().Quests().FindRunning(earnCoins)->Target(), 2'000'000);
}

TEST_F(DailyRewardsTest, TheHintOfTheWeekLeadsToTheQuestsOfTheDay) {
    Launch();
    ClaimDays();
    OpenDaily("WeeklyQuestsButton");
    tester->ScrollTo("4 Goal Item");
    Tap("4 Goal Item/HintButton");
    EXPECT_TRUE(Sees("TapHand/Finger"));
    Tap("DailyQuestsButton");
    tester->Run(0.5f);
    EXPECT_TRUE(Sees("TapHand/Finger"));
    Tap("5 Goal Item/FinishButton");
    EXPECT_FALSE(Sees("TapHand/Finger"));
    EXPECT_EQ(Quests().Points().Count(), 10);
}

TEST_F(DailyRewardsTest, WhoClaimsRowAfterRowIsNotSentAwayByTheNextOne) {
    Launch();
    ClaimDays();
    OpenDaily();
    const auto place = tester->Find("5 Goal Item/FinishButton").StageBounds().Center();
    for (float pause : {0.7f, 1.f}) {
        tester->Tap(place + (pause < 1 ? Vec2() : Vec2{80, 0}));
        tester->Run(pause);
        EXPECT_EQ(TopWindow(), "DailyRewardsWindow");
    }
    tester->Tap(place);
    tester->Run(1);
    EXPECT_NE(TopWindow(), "DailyRewardsWindow") << "who wants its hint gets it";
}

TEST_F(DailyRewardsTest, PlayersWhoComeBackFindTheirGiftAfterTheirEarnings) {
    Launch();
    Do("mute_offers 0");
    Do("away 3600");
    tester->Run(1);
    ASSERT_EQ(TopWindow(), "OfflineEarningWindow");
    Tap("OfflineEarningWindow/Claim");
    if (TopWindow() == "ItemOfferWindow") Tap("ItemOfferWindow/Close");
    tester->Run(0.5f);
    ASSERT_EQ(TopWindow(), "DailyRewardsWindow");
    EXPECT_TRUE(Sees("Day[0]"));
}

TEST_F(DailyRewardsTest, QuestsOutlastADocumentWithoutThem) {
    Launch();
    for (auto* done : {"complete_daily_quest 1", "claim_daily_quest 1", "complete_daily_quest 4", "claim_daily_quest 4",
                       "claim_daily_quest 5", "complete_weekly_quest 1"})
        Do(done);
    const auto points = Quests().Points().Count();
    const auto whole = config.dailyRewardsConfigJson;
    auto empty = ReadJson<DailyRewardsConfigProvider>(whole);
    for (auto& pack : empty.dailyQuestsConfig.questInfos) pack.clear();
    for (auto& pack : empty.weeklyQuestsConfig.questInfos)
        for (auto& quest : pack) quest.reward.amount = 0;
    for (auto& [target, rewards] : empty.dailyQuestsConfig.milestones) rewards.clear();
    const Log::Capture log;
    for (auto& document : {WriteJson(empty), whole}) {
        config.dailyRewardsConfigJson = document;
        ComeBackAfter(60);
        EXPECT_EQ(Weekly().Quests().FindRunning(1) != nullptr, document == whole) << "it pays nothing for now";
        std::ignore = Quests().TryCollectMilestone(20, {});
    }
    EXPECT_EQ(Owned("mapwright_coin_pack1"), 1) << "the chest has waited for its rewards";
    EXPECT_EQ(Quests().CurrentCycleIndex(), 0);
    EXPECT_EQ(Quests().Points().Count(), points);
    EXPECT_TRUE(Quests().Quests().IsFinished(1));
    EXPECT_EQ(Weekly().CurrentCycleIndex(), 0);
    EXPECT_TRUE(Weekly().Quests().FindRunning(1)->IsCompleted());
}

TEST_F(DailyRewardsTest, AQuestWithoutPointsJoinsItsPackOnceItHasThem) {
    const auto whole = config.dailyRewardsConfigJson;
    auto document = ReadJson<DailyRewardsConfigProvider>(whole);
    document.dailyQuestsConfig.questInfos.front().front().reward.amount = 0;
    config.dailyRewardsConfigJson = WriteJson(document);
    const Log::Capture log;
    Launch();
    EXPECT_FALSE(Quests().Quests().FindRunning(1));
    config.dailyRewardsConfigJson = whole;
    ComeBackAfter(60);
    EXPECT_TRUE(Quests().Quests().FindRunning(1));
}

TEST_F(DailyRewardsTest, AGiftThatCantBeGrantedMovesNoCalendarAndCostsNoTopReward) {
    const auto whole = config.dailyRewardsConfigJson;
    const Log::Capture log;
    const struct {
        int calendar;
        std::size_t misspelt;
        Amount amount;
    } cases[] = {{1, 0, 2}, {1, 1, 3}, {2, 2, 2}};
    for (auto [calendar, misspelt, amount] : cases) {
        config.dailyRewardsConfigJson = whole;
        Launch();
        Kill({{"dailyRewardsData",
               fmt::format(R"({{"dailyRewardsData":{{"currentDay":14,"currentCycleIndex":{}}}}})", calendar)}});
        auto document = ReadJson<DailyRewardsConfigProvider>(whole);
        document.dailyRewardsConfig.dailyRewardsList[misspelt].dailyRewards.back().reward = {};
        config.dailyRewardsConfigJson = WriteJson(document);
        Launch();
        EXPECT_EQ(Calendar().TopReward()->reward.Amount, amount);
    }
}

TEST_F(DailyRewardsTest, ABadDocumentGivesWayToTheShippedOneAndASwitchHidesTheFeature) {
    {
        const Log::Capture log;
        config.dailyRewardsConfigJson = R"({"IsFeatureActive": true, "DailyQuestsConfig": {"milestones": {"0": []}}})";
        Launch();
        EXPECT_TRUE(log.Contains("dailyRewardsConfigJson"));
        EXPECT_EQ(Quests().Quests().CurrentGoals().size(), 11u);
    }
    config.dailyRewardsConfigJson = "{}";
    Launch();
    EXPECT_FALSE(Sees("DailyRewardsHudButton"));
    EXPECT_EQ(State("daily"), Json::Object({{"active", false}}));
}

}  // namespace
}  // namespace mapwright
