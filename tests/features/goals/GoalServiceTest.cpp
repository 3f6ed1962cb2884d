#include "GoalLists.h"
#include "features/goals/GoalSkip.h"
#include "features/guides/GuideManager.h"
#include "features/rewards/RewardedGame.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/GameStateDataLayer.h"
#include "shell/ui/HudController.h"
#include "world/economy/AdsService.h"
#include "world/economy/OfferSignals.h"
#include "world/levels/MainLevelRepository.h"
#include "world/levels/SceneManagerService.h"
#include "world/levels/analytics/AnalyticsDataAggregator.h"
#include "world/map/Map.h"

namespace mapwright {
namespace {

using namespace GoalStrategy;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class GoalServiceTest : public RewardedGame {
protected:
    void StartWith(std::vector<GoalInfo> goals) {
        config.levelGoalsJson = fmt::format("{{\"Level 1\": {}}}", ListOf(std::move(goals)));
        Start();
    }
    void Restart() {
        Get<SceneManagerService>().RestartCurrentScene();
        game->tester.Run(3);
    }
    GoalChain& Chain() { return Get<GoalService>().Chain(); }
    GoalItem& Goal(int id) { return *Chain().FindRunning(id); }
    static GoalInfo ForChest(int id, bool isEpic) {
        auto goal = TestGoal(id);
        goal.reward = {.isChest = true, .isEpicChest = isEpic};
        return goal;
    }
};

TEST_F(GoalServiceTest, AnalyticsHearHowLongAGoalTookAndHowLongItsRewardWaited) {
    StartWith(
        {RocketGoal(3, "resource_tree", 5), TestGoal(8, EARN_N_CRYSTALS), TestGoal(6), TestGoal(7, OPEN_ALL_SECTORS)});
    Goal(6).Primary().Data().activeTime = 40;
    Purse("currency_stars").Add(5);
    game->tester.Run(0.1f);
    Goal(6).Primary().Data().activeTime = Goal(6).Primary().Data().completionTime + 60;
    Run("claim_goal 6");
    EXPECT_THAT(tracked, Contains(testing::MatchesRegex("goal_completed 4[01] 1 6 Level 1")).Times(1));
    EXPECT_THAT(tracked, Contains("goal_reward_taken 60 1 6 Level 1"));
    EXPECT_THAT(ledger, ElementsAre("+60 currency_coins goal_complete"));
    EXPECT_THAT(Get<AnalyticsDataAggregator>().GetLevelDataJson(),
                HasSubstr(R"("goals_completed":1,"goals_total_count":4)"));
    EXPECT_THAT(game->application.commands.State(),
                HasSubstr(R"({"id":3,"type":"SendNResourcesToRocket","progress":0,"target":5)"));
}

TEST_F(GoalServiceTest, AnAdFollowsAGoalsChestUnlessOneWasWatchedMeanwhile) {
    StartWith({ForChest(1, true), ForChest(2, false)});
    windows.waits = true;
    auto closeChestAndSum = [&] {
        for (int window = 0; window < 2; ++window) windows.Closed.Raise();
    };
    Run("finish_goals 1");
    EXPECT_THAT(windows.shown, ElementsAre("epic chest 1"));
    EXPECT_EQ(windows.lastChest.placement, "chest_feature_goals");
    Get<Signals>().Get<RewardedAdShowSignal>().Raise({true});
    closeChestAndSum();
    Run("finish_goals 1");
    EXPECT_THAT(ads.shown, IsEmpty());
    closeChestAndSum();
    EXPECT_THAT(ads.shown, ElementsAre("ad_interstitial_goal_chest"));
}

TEST_F(GoalServiceTest, ASkipCostsFiftyCrystalsUnlessTheGoalIsReached) {
    StartWith({TestGoal(1, WATCH_REWARD_N_TIMES), TestGoal(2), TestGoal(3, OPEN_N_HEXES)});
    auto& skip = Get<GoalSkip>();
    const auto goal = Goal(1).shared_from_this();
    Purse("currency_crystals").Set(49);
    EXPECT_EQ(skip.TrySkipForCrystals(*goal), Refusal::NotEnoughCurrency);
    Purse("currency_crystals").Set(100);
    EXPECT_EQ(skip.TrySkipForCrystals(*goal), Refusal::None);
    EXPECT_EQ(Shown(*goal), "5/5 done");
    EXPECT_EQ(skip.TrySkipForCrystals(*goal), Refusal::NotAvailable);
    EXPECT_THAT(Stored("goalsUserData"), HasSubstr(R"("completedIds":[1])"));

    Purse("currency_stars").Add(5);
    EXPECT_EQ(skip.TrySkipForCrystals(Goal(2)), Refusal::None);
    EXPECT_THAT(ledger, ElementsAre("-50 currency_crystals goal_skip", "+10 currency_coins goal_complete",
                                    "+20 currency_coins goal_complete"));
    Get<KwoWrapperGameConfig>().isGoalSkipEnabled = 0;
    EXPECT_EQ(skip.TrySkipForCrystals(Goal(3)), Refusal::NotAvailable);
}

TEST_F(GoalServiceTest, AnAdSkipsOnlyAGoalThatStillRunsWhenItWasWatched) {
    StartWith({TestGoal(1), TestGoal(2)});
    Scope window;
    auto ask = [&](int id) {
        window.Start([](GoalSkip& skip, std::shared_ptr<GoalItem> goal) -> Flow<> {
            co_await skip.SkipForAd(goal, {});
        }(Get<GoalSkip>(), Goal(id).shared_from_this()));
    };
    ask(1);
    ads.OnRewardedStateClose.Raise(false);
    EXPECT_THAT(RunningIds(Chain()), ElementsAre(1, 2));
    ask(1);
    Run("finish_goals 1");
    ads.OnRewardedStateClose.Raise(true);
    ask(2);
    ads.OnRewardedStateClose.Raise(true);
    EXPECT_THAT(Chain().CurrentGoals(), IsEmpty());
    EXPECT_THAT(ledger, Contains(HasSubstr("goal_complete")).Times(2));
    EXPECT_THAT(ads.shown, testing::Each("ad_rewarded_goal_skip"));
}

TEST_F(GoalServiceTest, GoalsShowAfterTwentyHexesOrAfterTheirLessonWhichASkipStandsFor) {
    guides = OnlyGuides({GOALS_GUIDE});
    Start([](Container& scene) {
        AddGuide(scene, {.name = GOALS_GUIDE, .isGuideAllowed = [](Map&) { return false; }, .script = [](Map&) {}});
    });
    auto& map = Get<Map>();
    for (int count : {21, 20}) {
        for (int place = 0; auto& tile : map.Tiles()) map.SetOpen(tile.hex, place++ < count);
        EXPECT_EQ(Get<HudController>().IsGoalFunctionalityVisible(), count > 20);
    }
    Purse("currency_crystals").Set(GoalSkip::GEM_PRICE);
    EXPECT_EQ(Get<GoalSkip>().TrySkipForCrystals(Goal(1)), Refusal::None);
    EXPECT_TRUE(Get<HudController>().IsGoalFunctionalityVisible());
}

TEST_F(GoalServiceTest, PurchasesAndAdsCountFromTheGoalsStartAndOverRestarts) {
    StartWith(
        {TestGoal(1), TestGoal(2), TestGoal(3), TestGoal(4, MAKE_N_PURCHASE, 2), TestGoal(5, WATCH_REWARD_N_TIMES, 2)});
    auto buyAndWatch = [&] {
        ++Get<GameStateDataLayer>()->totalPurchaseMade;
        Get<Signals>().Get<OfferPurchaseSuccessSignal>().Raise({"offer", true});
        Get<GameStateDataLayer>().CountRewardedAd();
        return Chain().FindRunning(5) ? Shown(Goal(4)) + ", " + Shown(Goal(5)) : "";
    };
    buyAndWatch();
    Run("finish_goals 2");
    EXPECT_EQ(buyAndWatch(), "1/2, 1/2");
    Restart();
    EXPECT_EQ(buyAndWatch(), "2/2 done, 2/2 done");
}

TEST_F(GoalServiceTest, ADayCountsAtMidnightAndAnAbsenceAsOneDay) {
    StartWith({TestGoal(1, LOGIN_IN_GAME_N_TIMES, 4)});
    auto& time = Get<TimeService>();
    auto goToMidnight = [&](std::int64_t offset) {
        time.OverrideApplicationTime(time.GetCurrentTimeStamp() + time.GetSecondsUntilMidnight() + offset);
    };
    EXPECT_EQ(Shown(Goal(1)), "1/4");
    goToMidnight(3600);
    game->tester.Run(3);
    EXPECT_EQ(Shown(Goal(1)), "2/4");

    Get<SceneManagerService>().RestartCurrentScene();
    const auto scene = Get<Scope>().Ended().Connect([&] { goToMidnight(5 * secondsPerDay + 3600); });
    game->tester.Run(3);
    EXPECT_EQ(Shown(Goal(1)), "3/4");
    goToMidnight(3600);
    game->tester.Run(3);
    EXPECT_EQ(Shown(Goal(1)), "4/4 done");
}

TEST_F(GoalServiceTest, TheLevelEndsOnlyByItsGoalsAndTheNextOneHasItsOwn) {
    StartWith({TestGoal(1, COMPLETE_N_LEVELS, 1), RocketGoal(2, "resource_tree", 5)});
    const auto levels = Goal(1).shared_from_this();
    EXPECT_EQ(Get<GoalService>().TryFinishLevel(), Refusal::NotAvailable);
    Chain().FinishGoal(Goal(2));
    EXPECT_EQ(Get<GoalService>().TryFinishLevel(), Refusal::None);
    EXPECT_TRUE(levels->IsCompleted());
    EXPECT_EQ(Get<MainLevelRepository>().TotalIndex(), 1);

    Get<MainLevelRepository>().SetCurrentLevel("Level 1");  // as in a chain of one level
    Restart();
    EXPECT_THAT(RunningIds(Chain()), ElementsAre(1, 2));
    EXPECT_FALSE(Goal(1).IsCompleted() || Get<GoalService>().IsNextLevelAvailable());
}

}  // namespace
}  // namespace mapwright
