#include "features/goals/ui/InstallGoalWindows.h"

#include "features/goals/GoalService.h"
#include "features/goals/GoalSkip.h"
#include "features/goals/ui/GoalFormatting.h"
#include "features/goals/ui/GoalHintContext.h"
#include "features/goals/ui/GoalHintQueries.h"
#include "features/goals/ui/GoalHintRunner.h"
#include "features/goals/ui/GoalKindViews.h"
#include "features/goals/ui/GoalList.h"
#include "features/goals/ui/GoalRewardDrawer.h"
#include "features/goals/ui/GoalSkipWindow.h"
#include "features/goals/ui/GoalWindow.h"
#include "features/goals/ui/GoalsBar.h"
#include "services/audio/IAudioService.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/FreeScreen.h"
#include "shell/ui/HudController.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

Flow<> OpenGoalWindow(Navigator& navigator) { return navigator.Show<IGoalWindowController>(); }

bool HasGoalsToShow(HudController& rules, GoalService& goals) {
    return rules.IsGoalFunctionalityVisible() && (goals.Chain().FirstGoal() || goals.AreAllGoalsCompleted());
}

void SoundReachedGoals(IGoalService& goals, IAudioService& audio, Scope& scope) {
    scope.Add(goals.Chain().GoalCompleted.Connect([&] { audio.Play(Constants::Sound::UI::GOAL_REACHED); }));
}

void LetHintsFinish(FreeScreen& screen, const GoalHintRunner& hints) {
    screen.isPlayerLed = [&hints] { return hints.HasTurn(); };
}

// Whether there is something to claim, or a rocket that can fly.
bool HasNewsOfGoals(IGoalService& goals) {
    auto& chain = goals.Chain();
    return chain.IsAnyGoalCompleted() ||
           (goals.IsNextLevelAvailable() &&
            std::ranges::count(chain.List(), GoalStrategy::SEND_N_RESOURCES_TO_ROCKET, &GoalInfo::type) > 0);
}

}  // namespace

void InstallGoalViews(Container& scene) {
    auto& layouts = scene.Get<Layouts>();
    layouts.Register<GoalItemViewProvider>();
    layouts.Register<GoalList>();
    layouts.Register<GoalRewardDrawer>();
    scene.Bind<GoalFormatting>();
    scene.Bind<GoalHintContext>();
    scene.Bind<GoalHintQueries>();
    scene.Bind<GoalHintRunner>();
    AddStep(scene, Phase::StartLogic, anywhere, LetHintsFinish);
    AddStep(scene, Phase::StartCore, "CameraIntro", SoundReachedGoals);  // not while the player is still arriving
    AddHudRow(scene, {.layout = std::string(HudRows::GOALS),
                      .side = HudSide::Bottom,
                      .order = 50,
                      .shown = [](HudController& rules) { return rules.IsBarShown(); },
                      .usable = [](HudController& rules) { return rules.IsGoalFunctionalityVisible(); },
                      .badge = HasNewsOfGoals,
                      .click = OpenGoalWindow});
}

void InstallGoalWindows(Container& scene) {
    InstallGoalViews(scene);
    AddGoalLooks(scene);
    AddMapGoalHints(scene);
    AddWindowGoalHints(scene);
    AddRocketGoalViews(scene);

    scene.Get<Layouts>().Register<GoalsBar>();
    BindWindow<GoalWindow, IGoalWindowController>(scene, "GoalWindow", {.catalogueName = "GoalPopupProvider"});
    BindWindow<GoalSkipWindow>(scene, "GoalSkipWindow");
    AddHudRow(scene, {.layout = std::string(HudRows::GOALS_BAR),
                      .side = HudSide::AboveBar,
                      .order = 10,
                      .shown = HasGoalsToShow,
                      .click = OpenGoalWindow,
                      .waitsForGuide = true});
}

}  // namespace mapwright
