#include "features/goals/InstallGoals.h"

#include "features/goals/GoalAnalytics.h"
#include "features/goals/GoalCommands.h"
#include "features/goals/GoalSkip.h"
#include "features/goals/GoalsAnalyticsNames.h"
#include "features/goals/kinds/GoalKindRows.h"
#include "features/goals/ui/InstallGoalWindows.h"
#include "features/guides/GuideManager.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/overlays/GoalWorldSpaceUI.h"
#include "shell/ui/HudController.h"
#include "world/economy/AdsService.h"
#include "world/economy/GoalBuilding.h"
#include "world/levels/GoalInfoProvider.h"
#include "world/levels/analytics/AnalyticsDataAggregator.h"

namespace mapwright {

namespace {

// Answers earlier code that asks about the goals. `Late`, since the goals need some of that code themselves, to pay and
// to end the level.
class GoalAnswers : public IGoalFunctionality, public IProgressSource {
public:
    explicit GoalAnswers(Late<IGoalService> goals) : goals_(std::move(goals)) {}

    bool IsGoalFunctionalityVisible() const override { return goals_->IsGoalFunctionalityVisible(); }
    void Describe(ProgressFigures& figures) const override {
        figures.completedGoals = goals_->CompletedGoalsCount();
        figures.totalGoals = goals_->TotalGoalsCount();
        figures.areGoalsCycled = goals_->AreGoalsCycled();
    }

private:
    Late<IGoalService> goals_;
};

class LevelGoals : public ILevelGoals {
public:
    explicit LevelGoals(Late<GoalService> goals) : goals_(std::move(goals)) {}
    bool IsLevelDone() const override { return goals_->AreAllGoalsCompleted() || goals_->IsNextLevelAvailable(); }

private:
    Late<GoalService> goals_;
};

// Shows an ad after a chest, unless the player has just watched one to multiply the loot.
Flow<> ShowInterstitialAfterChest(RunningFlow showing, Signals& signals, AdsService& ads) {
    bool mayShow = true;
    auto rewarded = signals.Get<RewardedAdShowSignal>().Connect(
        [&](const RewardedAdShowSignal& signal) { mayShow = !signal.result; });
    co_await showing;
    if (mayShow) co_await ads.ShowInterstitial(Constants::AdsPlacements::GOAL_CHEST_INTERSTITIAL);
}

void FollowChestsWithAds(GoalService& goals, Signals& signals, AdsService& ads, Scope& scope) {
    scope.Add(goals.Chain().ChestGranted.Connect(
        [&](const RunningFlow& showing) { scope.Start(ShowInterstitialAfterChest(showing, signals, ads)); }));
}

void SkipLessonWithGoal(GoalSkip& skip, GuideManager& guides, GuideStatus& status, Scope& scope) {
    scope.Add(skip.Skipping.Connect([&] {
        if (!status.IsGuideComplete(GOALS_GUIDE)) guides.TrySkipGuide(GOALS_GUIDE);
    }));
}

// The rocket takes one task at a time, so without this, the goods of a skipped goal would hold up all later ones.
void PassSkippedRocketTasks(GoalService& goals, const GoalInfoProvider& level, GoalBuilding& rocket, Scope& scope) {
    const auto passFinished = [&chain = goals.Chain(), &rocket, tasks = level.CurrentLevelRocketGoals()] {
        const auto current = static_cast<std::size_t>(rocket.CurrentTaskIndex());
        if (!rocket.IsCompleted() && current < tasks.size() && chain.IsFinished(tasks[current].id))
            rocket.CompleteCurrentTask();
    };
    scope.Add(goals.Chain().GoalFinished.Connect(passFinished));
    scope.Add(rocket.TaskCompleted.Connect(passFinished));
    passFinished();  // for tasks that were finished while trains were switched off
}

}  // namespace

void InstallGoalKinds(Container& scene) {
    scene.Keep(GoalKinds());
    AddCurrencyGoalKinds(scene);
    AddMapGoalKinds(scene);
    AddTradeGoalKinds(scene);
    AddUpgradeGoalKinds(scene);
    scene.Bind<GoalChain::Services>();
    AddStep(scene, Phase::StartLogic, anywhere, AddGoalCommands);
    AddStep(scene, Phase::Tick, "GoalService", [](IGoalService& goals) { goals.Chain().Tick(); });
}

void InstallGoalRules(Container& scene) {
    InstallGoalKinds(scene);
    AddRocketGoalKind(scene);
    scene.Bind<GoalService>().As<IGoalService>();
    AddStep(scene, Phase::Initialize, "GoalService", &GoalService::Initialize);
    AddStep(scene, Phase::Initialize, "GoalService", PassSkippedRocketTasks);
    AddStep(scene, Phase::StartLogic, anywhere, AddLevelGoalCommands);
}

void InstallGoalReports(Container& scene) {
    // These come before the goals start, since a goal may be complete at once.
    scene.Bind<GoalAnalytics>();
    AddStep(scene, Phase::Initialize, "GoalService", Make<GoalAnalytics>);
    scene.Bind<GoalAnswers>().As<IGoalFunctionality, IProgressSource>();
}

void InstallGoals(Container& scene) {
    InstallGoalReports(scene);
    InstallGoalRules(scene);
    AddActivityGoalKinds(scene);
    scene.Bind<GoalSkip>();
    scene.Bind<LevelGoals>().As<ILevelGoals>();
    AddStep(scene, Phase::Initialize, anywhere, FollowChestsWithAds);
    AddStep(scene, Phase::Initialize, anywhere, SkipLessonWithGoal);
    InstallGoalWindows(scene);
}

}  // namespace mapwright
