#include "features/capture/analytics/CtAnalyticsService.h"
#include "features/capture/goals/CtGoalInfoProvider.h"
#include "features/capture/goals/CtGoalKinds.h"
#include "features/capture/goals/CtGoalService.h"
#include "features/capture/goals/ui/CtGoalWindow.h"
#include "features/goals/GoalsAnalyticsNames.h"
#include "features/goals/InstallGoals.h"
#include "features/goals/kinds/GoalKindRows.h"
#include "features/goals/ui/GoalKindViews.h"
#include "features/goals/ui/InstallGoalWindows.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/WindowTable.h"
#include "world/economy/AdsService.h"

namespace mapwright {
namespace {

Flow<> ShowInterstitialAfter(RunningFlow showing, AdsService& ads) {
    co_await showing;
    co_await ads.ShowInterstitial(Constants::AdsPlacements::GOAL_CHEST_INTERSTITIAL);
}

void ReportGoals(CtGoalService& goals, CtAnalyticsService& run, Scope& scope) {
    scope.Add(goals.Chain().GoalFinished.Connect([&](const GoalItem& goal) { run.OnGoalFinished(goal); }));
}

void FollowChestsWithAds(CtGoalService& goals, AdsService& ads, Scope& scope) {
    scope.Add(goals.Chain().ChestGranted.Connect(
        [&](const RunningFlow& showing) { scope.Start(ShowInterstitialAfter(showing, ads)); }));
}

}  // namespace

// Installs the goals of the event's map. Kinds of goals that are the same on the main map are shared with it.
void InstallCaptureGoalRules(Container& scene) {
    InstallGoalKinds(scene);
    AddActivityGoalKinds(scene);
    FEATURE(InstallLevelFeatureGoalRules)(scene);
    AddCtGoalKinds(scene);
    scene.Bind<CtGoalInfoProvider>();
    scene.Bind<CtGoalService>().As<IGoalService>();
    AddStep(scene, Phase::Initialize, "GoalService", &CtGoalService::Initialize);
}

void InstallCaptureGoals(Container& scene) {
    using enum ResourceKind;
    InstallGoalReports(scene);
    InstallCaptureGoalRules(scene);
    AddStep(scene, Phase::Initialize, anywhere, ReportGoals);
    AddStep(scene, Phase::Initialize, anywhere, FollowChestsWithAds);

    InstallGoalViews(scene);
    AddGoalLooks(scene);
    AddMapGoalHints(scene);
    AddWindowGoalHints(scene);
    FEATURE(InstallLevelFeatureGoalUi)(scene);
    AddCtGoalViews(scene);
    BindWindow<CtGoalWindow, IGoalWindowController>(scene, "CtGoalWindow", {.bars = {EventCoin, Crystal, EventStar}});
}

}  // namespace mapwright
