#include "GoalLists.h"
#include "SmallLevel.h"
#include "engine/base/Log.h"
#include "features/rewards/chests/ChestModel.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/SaveService.h"

namespace mapwright {
namespace {

using namespace GoalStrategy;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class GoalChainTest : public testing::Test, public SmallLevel {
protected:
    GoalChainTest() {
        Place("Rocket", {0, 0});
        goals = ListOf(
            {RocketGoal(5, "wood", 3), TestGoal(1), TestGoal(2), TestGoal(3, ACCUMULATE_N_COINS, 1500), TestGoal(4)});
    }
    void Start() { level = &Load(); }
    // Starts the game again with this record in its save.
    void StartWith(const GoalUserData& record) {
        Start();
        const auto folder = level->Get<Files>().DataFolder();
        Close();
        DatabaseService(folder).WriteRaw({{std::string(Constants::Database::GOALS_USER_DATA), WriteJson(record)}});
        Start();
    }
    std::string Stored() { return *level->Get<DatabaseService>().TryReadRaw(Constants::Database::GOALS_USER_DATA); }
    GoalService& Goals() { return level->Get<GoalService>(); }
    GoalChain& Chain() { return Goals().Chain(); }
    GoalItem& Goal(int id) { return *Chain().FindRunning(id); }
    ResourceStorage& Stars() { return level->Get<WalletService>().Star(); }
    ResourceStorage& Coins() { return level->Get<WalletService>().Coin(); }
    void Listen(GoalChain& chain) {
        for (auto [event, word] : {std::pair{&chain.GoalStarted, "started"},
                                   {&chain.GoalChanged, "changed"},
                                   {&chain.GoalCompleted, "completed"},
                                   {&chain.GoalFinished, "finished"},
                                   {&chain.RewardTaken, "paid"}})
            listening.Add(event->Connect(
                [this, word](GoalItem& goal) { told.push_back(fmt::format("{} {}", goal.Id(), word)); }));
    }
    std::vector<std::string> TakeEvents() { return std::exchange(told, {}); }

    static GoalUserData Record(std::vector<std::pair<int, std::string>> running, std::vector<int> finished = {}) {
        return {{std::move(running), std::move(finished)}, false, "Small"};
    }
    static std::string Text(std::string_view type, Amount progress) {
        return fmt::format(R"({{"strategiesData": [{{"id": "{}", "progressValue": {}}}]}})", type, progress);
    }

    LevelWithoutWindow* level = nullptr;
    std::vector<std::string> told;
    Scope listening;
};

TEST_F(GoalChainTest, ThreeRunAndAClaimPaysOnceAndStartsTheNext) {
    Start();
    level->Step();
    Listen(Chain());
    EXPECT_THAT(RunningIds(Chain()), ElementsAre(1, 2, 3));
    const auto second = Goal(2).shared_from_this();
    EXPECT_EQ(Chain().TryClaim(*second), Refusal::NotAvailable);

    for (int i = 0; i < 3; ++i) Stars().Add(2);
    EXPECT_THAT(TakeEvents(), IsEmpty());
    level->Step();
    EXPECT_THAT(TakeEvents(), ElementsAre("1 completed", "1 changed", "2 completed", "2 changed"));

    EXPECT_EQ(Chain().TryClaim(*second), Refusal::None);
    EXPECT_THAT(TakeEvents(), ElementsAre("4 started", "2 finished", "2 paid"));
    EXPECT_THAT(RunningIds(Chain()), ElementsAre(1, 3, 4));
    EXPECT_THAT(Stored(), HasSubstr(R"("completedIds":[2])")) << "a kill must not give it again";
    EXPECT_EQ(Chain().TryClaim(*second), Refusal::NotAvailable);
    Chain().FinishGoal(*second);
    EXPECT_EQ(level->Coins(), 1020);
}

TEST_F(GoalChainTest, AGoalThatWasSeenCompleteStaysSoAndKeepsItsPlaceAndTimes) {
    Start();
    Coins().Set(2000);
    Coins().Set(100);
    level->Play(40);
    EXPECT_EQ(Shown(Goal(3)), "100/1500") << "only the end of a frame counts";
    Coins().Set(1600);
    level->Step();
    Coins().Set(0);
    Chain().FinishGoal(Goal(1));
    Stars().Add(3);
    level->Play(20);

    Start();
    Listen(Chain());
    level->Play(40);
    EXPECT_THAT(RunningIds(Chain()), ElementsAre(2, 3, 4));
    EXPECT_EQ(Shown(Goal(2)), "3/5");
    EXPECT_EQ(Shown(Goal(3)), "1600/1500 done");
    EXPECT_EQ(Goal(3).Primary().Data().completionTime, 40);
    EXPECT_EQ(Goal(3).Primary().Data().TimeAfterCompletion(), 60);
    EXPECT_THAT(TakeEvents(), IsEmpty());
}

TEST_F(GoalChainTest, TheLevelsChestComesAfterAllGoalsAndTheNextLevelAfterThoseOfTheRocket) {
    Start();
    for (int id : {1, 2, 5}) {
        EXPECT_FALSE(Goals().IsNextLevelAvailable());
        Chain().FinishGoal(Goal(id));
    }
    EXPECT_TRUE(Goals().IsNextLevelAvailable());
    EXPECT_EQ(Goals().TryOpenChest(), Refusal::NotAvailable);

    config.isNewGoalLogicEnabled = 0;
    Start();
    for (int id : {3, 4}) Chain().FinishGoal(Goal(id));
    EXPECT_FALSE(Goals().IsNextLevelAvailable());
    EXPECT_EQ(Goals().TryOpenChest(), Refusal::None);
    EXPECT_THAT(Stored(), HasSubstr(R"("isChestOpened":true)"));
    EXPECT_TRUE(Goals().IsNextLevelAvailable());
    Start();
    EXPECT_EQ(Goals().TryOpenChest(), Refusal::NotAvailable);
    EXPECT_EQ(level->Get<ChestModel>().GetIndexChest(ChestKind::Common), 1);
    EXPECT_EQ(Goals().CompletedGoalsCount(), Goals().TotalGoalsCount());
}

TEST_F(GoalChainTest, AListThatCanNotBeReadOffersNothingAndLeavesTheRecordAlone) {
    Start();
    Chain().FinishGoal(Goal(1));
    Stars().Add(3);
    for (auto* broken : {"{\"goalInfos\": [", ""}) {
        const auto sound = std::exchange(goals, broken);
        Log::Capture log;
        Start();
        level->Play(2);
        level->Get<SaveService>().Commit();
        EXPECT_TRUE(log.Contains("LevelGoalInfo not find"));
        EXPECT_FALSE(Goals().AreAllGoalsCompleted() || Goals().IsNextLevelAvailable());
        EXPECT_EQ(Goals().TryOpenChest(), Refusal::NotAvailable);
        goals = sound;
        Start();
        EXPECT_THAT(RunningIds(Chain()), ElementsAre(2, 3, 4));
        EXPECT_EQ(Shown(Goal(2)), "3/5");
    }
}

TEST_F(GoalChainTest, SavedGoalsThatNoLongerFitCostOnlyThemselves) {
    const auto sound = Text(EARN_N_STARS, 3);
    auto ofOtherLevel = Record({{2, sound}}, {1});
    ofOtherLevel.currentLevelName = "Other";
    const struct {
        std::string_view why;
        GoalUserData record;
        std::vector<int> running;
        std::string_view first;
        bool isLogged;
    } cases[] = {
        {"in start order", Record({{4, sound}, {2, ""}}, {1, 1}), {4, 2, 3}, "3/5", false},
        {"another level", ofOtherLevel, {1, 2, 3}, "0/5", false},
        {"running and finished", Record({{1, sound}}, {1}), {2, 3, 4}, "0/5", false},
        {"twice", Record({{2, sound}, {2, "{}"}}), {2, 1, 3}, "3/5", false},
        {"of another kind now", Record({{1, Text(OPEN_N_HEXES, 3)}}), {1, 2, 3}, "0/5", false},
        {"corrupt", Record({{1, "{\"strategiesData"}}), {1, 2, 3}, "0/5", true},
        {"a corrupt count", Record({{1, R"({"strategiesData": [{"progressValue": []}]})"}}), {1, 2, 3}, "0/5", true},
        {"a dropped goal leaves its slot empty", Record({{1, sound}, {77, sound}, {2, sound}}), {1, 2}, "3/5", false},
        {"but never all slots", Record({{76, sound}, {77, sound}, {78, sound}}, {79}), {1, 2, 3}, "0/5", false},
    };
    for (auto& [why, record, running, first, isLogged] : cases) {
        SCOPED_TRACE(why);
        Log::Capture log;
        StartWith(record);
        EXPECT_EQ(RunningIds(Chain()), running);
        EXPECT_EQ(Shown(*Chain().FirstGoal()), first);
        EXPECT_EQ(log.Contains("The save as it was is kept"), isLogged);
    }
}

TEST_F(GoalChainTest, WhatAListLacksForAWhileIsNeitherLostNorPaidAgain) {
    Start();
    Chain().FinishGoal(Goal(2));
    Stars().Add(3);
    const auto whole = std::exchange(goals, ListOf({RocketGoal(5, "wood", 3), TestGoal(4), TestGoal(6), TestGoal(7)}));
    for (int start = 0; start < 2; ++start) {
        Start();
        level->Play(2);
        EXPECT_EQ(Goals().CompletedGoalsCount(), 0);
    }
    EXPECT_THAT(RunningIds(Chain()), ElementsAre(4, 6, 7)) << "other goals take the places of 1 and 3";

    goals = whole;
    Start();
    EXPECT_THAT(RunningIds(Chain()), ElementsAre(4, 1, 3));
    EXPECT_EQ(Shown(Goal(1)), "3/5");
    EXPECT_EQ(Goals().CompletedGoalsCount(), 1);
}

TEST_F(GoalChainTest, AGoalOfAnUnknownKindAndTheSecondOfTwinsAreLeftOut) {
    goals = ListOf({TestGoal(1), TestGoal(2, "JuggleNTimes"), TestGoal(3), TestGoal(3), TestGoal(4), TestGoal(5)});
    Log::Capture log;
    Start();
    EXPECT_TRUE(log.Contains("JuggleNTimes"));
    EXPECT_TRUE(log.Contains("stands twice"));
    EXPECT_THAT(RunningIds(Chain()), ElementsAre(1, 3, 4));
    Chain().DebugStartAllGoals();
    EXPECT_EQ(std::ssize(Chain().CurrentGoals()), Goals().TotalGoalsCount());
}

TEST_F(GoalChainTest, AnotherPolicyLetsGoalsFallAndComeAgain) {
    Start();
    CtGoalUserData record;
    GoalChain chain({.slots = 1,
                     .nextGoalId = [](auto&, std::optional<int> finished) { return finished == 1 ? 2 : 1; },
                     .source = [](auto&) { return "goals"; }},
                    record, level->Get<GoalChain::Services>());
    chain.Restart({TestGoal(1, ACCUMULATE_N_COINS, 500), TestGoal(2)});
    chain.Tick();
    EXPECT_EQ(Shown(*chain.FirstGoal()), "1000/500 done");
    Coins().Set(400);
    EXPECT_EQ(chain.TryClaim(*chain.FirstGoal()), Refusal::NotAvailable);
    for (int next : {2, 1, 2}) {
        chain.FinishGoal(*chain.FirstGoal());
        EXPECT_THAT(RunningIds(chain), ElementsAre(next));
    }
}

// Lists are tuned while players are in the middle of them.
TEST_F(GoalChainTest, WhatWasCompleteCanStillBeClaimedWhenTheListAsksForMoreButNotForSomethingElse) {
    Start();
    const auto done = [](std::string_view type, std::string_view stage = "") {
        return fmt::format(R"({{"strategiesData": [{{"id": "{}", "isCompleted": true, "progressValue": 3}}{}]}})", type,
                           stage);
    };
    const auto stageOf = [](bool isDone) {
        return fmt::format(R"(, {{"id": "{}", "isCurrentStageCompleted": {}}})", GOAL_WITH_STAGE, isDone);
    };
    auto staged = TestGoal(3, OPEN_N_HEXES);
    staged.goalCustomInfo = {.rewards = {TestGoal(1).reward}, .targetValueN = {2}};
    auto begun = staged;
    begun.id = 4;
    const GoalChainRecord saved{{{1, done(EARN_N_STARS)},
                                 {2, done(OPEN_N_HEXES)},
                                 {3, done(OPEN_N_HEXES, stageOf(true))},
                                 {4, done(EARN_N_STARS, stageOf(false))},
                                 {5, Text(OPEN_N_HEXES, 3)}}};
    for (auto completion : {GoalChainPolicy::Completion::MayFall, GoalChainPolicy::Completion::Latched}) {
        auto record = saved;
        GoalChain chain({.completion = completion, .source = [](auto&) { return "goals"; }}, record,
                        level->Get<GoalChain::Services>());
        chain.Load({TestGoal(1, EARN_N_STARS, 9), TestGoal(2, EARN_N_STARS), staged, begun, TestGoal(5)});
        Stars().Add(1);  // so that the goals about stars count again
        chain.Tick();
        EXPECT_EQ(chain.FindRunning(1)->ShownProgress(), 9) << "a full bar beside the button that pays";
        for (int id : {1, 3}) EXPECT_EQ(chain.TryClaim(*chain.FindRunning(id)), Refusal::None) << id;
        for (int id : {2, 4, 5}) EXPECT_EQ(chain.TryClaim(*chain.FindRunning(id)), Refusal::NotAvailable) << id;
    }
}

TEST_F(GoalChainTest, EachClaimPaysOneStageAndNoneIsPaidTwiceAfterARestart) {
    Start();
    auto staged = TestGoal(1, EARN_N_STARS, 9);
    staged.goalCustomInfo = {.rewards = {TestGoal(1).reward, TestGoal(10).reward, TestGoal(100).reward},
                             .targetValueN = {2, 5, 8}};
    GoalChainRecord record;
    std::vector<std::string> sources;
    GoalChain chain({.source = [&](auto& goal) { return sources.emplace_back(goal.Stages()->DebugText()); }}, record,
                    level->Get<GoalChain::Services>());
    auto restart = [&] {
        chain.SaveGoals();
        chain.Load({staged});
        chain.Tick();
    };
    auto claim = [&] { return chain.TryClaim(*chain.FirstGoal()).IsRefused() ? -1 : level->Coins() - 1000; };
    chain.Restart({staged});
    Stars().Add(6);
    restart();  // before the stage has counted the stars
    EXPECT_EQ(Shown(*chain.FirstGoal()), "6/2 done");
    EXPECT_EQ(claim(), 10);
    EXPECT_EQ(Shown(*chain.FirstGoal()), "6/5 done");
    EXPECT_EQ(claim(), 110);
    EXPECT_EQ(claim(), -1);

    Stars().Add(2);
    chain.Tick();
    EXPECT_EQ(claim(), 1110);
    restart();
    EXPECT_EQ(claim(), -1) << "the last stage is claimed, and the count is one short";
    Stars().Add(1);
    EXPECT_EQ(claim(), 1110);
    EXPECT_THAT(chain.CurrentGoals(), IsEmpty());
    EXPECT_THAT(sources, ElementsAre("Current stage 2/3", "Current stage 3/3", "Current stage 4/3"));
}

}  // namespace
}  // namespace mapwright
