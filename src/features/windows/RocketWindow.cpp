#include "features/windows/RocketWindow.h"

#include "features/goals/GoalService.h"
#include "features/goals/ui/IGoalWindowController.h"
#include "features/goals/ui/LeaveLevel.h"
#include "features/windows/WindowsTexts.h"
#include "features/windows/level_map/LevelMapIconCache.h"
#include "features/windows/level_map/LevelMapInfoProvider.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {

void RocketWindow::OnShow() {
    StartOnClick(shown, {&node.Find<Button>("GoButton")}, [this] { return OnButtonClicked(); });
}

void RocketWindow::OnFocus() {
    ShowNextLevel();
    ShowProgress();
    focused.Add(services_.rocket.TaskCompleted.Connect([this] { ShowTask(); }));
    focused.Add(services_.rocket.ResourceReceived.Connect([this] { ShowTask(); }));
}

Flow<> RocketWindow::OnButtonClicked() {
    auto& goals = services_.goals;
    const bool canLeave = goals.IsChestOpened() && goals.IsNextLevelAvailable();
    if (canLeave && !co_await LeaveLevel(services_.navigator, goals)) co_return;
    Close();
    if (!canLeave && !services_.guides.IsAnyGuideStarted())
        services_.scene.Start(services_.navigator.Show<IGoalWindowController>());
}

void RocketWindow::ShowProgress() {
    auto& goals = services_.goals;
    node.Find<Text>("GoalProgressText")
        .SetKey(Constants::Localization::RocketWindow::GOALS_PROGRESS,
                {std::to_string(goals.CompletedGoalsCount()), std::to_string(goals.TotalGoalsCount())});
    node.Find("GoLabel").SetActive(!goals.IsNextLevelAvailable());
    node.Find("NextLevelLabel").SetActive(goals.IsNextLevelAvailable());
    ShowTask();
}

// Shows what the rocket is waiting for now.
void RocketWindow::ShowTask() {
    auto& rocket = services_.rocket;
    node.Find("Task").SetActive(!rocket.IsCompleted());
    if (rocket.IsCompleted()) return;
    auto& task = rocket.GetCurrentTask();
    if (auto* type = services_.resources.TryGetResourceType(task.currency))
        node.Find<Image>("TaskIcon").Set(type->icon);
    node.Find<Text>("TaskText")
        .Set(fmt::format("{}/{}", ToKFormat(rocket.Rocket()->storages.front()->Count()), ToKFormat(task.amount)));
}

void RocketWindow::ShowNextLevel() {
    auto& levels = services_.levels;
    if (levels.ClosedLevels().empty()) return;
    auto& next = levels.ClosedLevels().back();
    node.Find<Text>("NextLevelName").SetKey(levels.GetLevelMapDataForCycle(next)->headerNameKey);
    node.Find<IslandPicture>("NextLevelImage").island = services_.icons.GetOrLoadIcon(next.levelName);
}

RocketWindowInvoker::RocketWindowInvoker(Signals& signals, Buildings& buildings, const GoalBuilding& rocket,
                                         Navigator& navigator)
    : rocket_(rocket), navigator_(navigator) {
    scope_.Add(signals.Get<ClickOnBuildingSignal>().Connect(
        [this](const ClickOnBuildingSignal& signal) { OpenRocketWindow(signal.building); }));
    scope_.Add(buildings.Opened.Connect([this](const Building& building) { OpenRocketWindow(building); }));
}

void RocketWindowInvoker::OpenRocketWindow(const Building& building) {
    if (&building == rocket_.Rocket()) scope_.Start(navigator_.Show<RocketWindow>());
}

}  // namespace mapwright
