#include "features/windows/RocketWindow.h"

#include "features/goals/GoalService.h"
#include "features/goals/ui/IGoalWindowController.h"
#include "features/goals/ui/LeaveLevel.h"
#include "features/windows/WindowsTexts.h"
#include "features/windows/level_map/LevelMapIconCache.h"
#include "features/windows/level_map/LevelMapInfoProvider.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {

RocketWindow::RocketWindow(Node& view, GoalBuilding& rocket, const LevelMapInfoProvider& levels,
                           LevelMapIconCache& icons, const ResourceSettingsProvider& resources, GoalService& goals,
                           Navigator& navigator, Scope& scene)
    : Window(view),
      rocket_(rocket),
      levels_(levels),
      icons_(icons),
      resources_(resources),
      goals_(goals),
      navigator_(navigator),
      scene_(scene) {}

void RocketWindow::OnShow() {
    StartOnClick(shown, {&node.Find<Button>("GoButton")}, [this] { return OnButtonClicked(); });
}

void RocketWindow::OnFocus() {
    ShowNextLevel();
    ShowProgress();
    focused.Add(rocket_.TaskCompleted.Connect([this] { ShowTask(); }));
    focused.Add(rocket_.ResourceReceived.Connect([this] { ShowTask(); }));
}

Flow<> RocketWindow::OnButtonClicked() {
    const bool canLeave = goals_.IsChestOpened() && goals_.IsNextLevelAvailable();
    if (canLeave && !co_await LeaveLevel(navigator_, goals_)) co_return;
    Close();
    if (!canLeave) scene_.Start(navigator_.Show<IGoalWindowController>());
}

void RocketWindow::ShowProgress() {
    node.Find<Text>("GoalProgressText")
        .SetKey(Constants::Localization::RocketWindow::GOALS_PROGRESS,
                {std::to_string(goals_.CompletedGoalsCount()), std::to_string(goals_.TotalGoalsCount())});
    node.Find("GoLabel").SetActive(!goals_.IsNextLevelAvailable());
    node.Find("NextLevelLabel").SetActive(goals_.IsNextLevelAvailable());
    ShowTask();
}

// What it waits for now.
void RocketWindow::ShowTask() {
    node.Find("Task").SetActive(!rocket_.IsCompleted());
    if (rocket_.IsCompleted()) return;
    auto& task = rocket_.GetCurrentTask();
    if (auto* type = resources_.TryGetResourceType(task.currency)) node.Find<Image>("TaskIcon").Set(type->icon);
    node.Find<Text>("TaskText")
        .Set(fmt::format("{}/{}", ToKFormat(rocket_.Rocket()->storages.front()->Count()), ToKFormat(task.amount)));
}

void RocketWindow::ShowNextLevel() {
    if (levels_.ClosedLevels().empty()) return;
    auto& next = levels_.ClosedLevels().back();
    node.Find<Text>("NextLevelName").SetKey(levels_.GetLevelMapDataForCycle(next)->headerNameKey);
    node.Find<IslandPicture>("NextLevelImage").island = icons_.GetOrLoadIcon(next.levelName);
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
