#include "features/windows/RocketWindow.h"

#include "features/windows/WindowsTexts.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/GameplaySignals.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/MainLevelRepository.h"

namespace mapwright {

RocketWindow::RocketWindow(Node& view, GoalBuilding& rocket, const MainLevelRepository& levels,
                           const LevelsSettings& settings, const ResourceSettingsProvider& resources,
                           FinishLevelCommand& finishLevel)
    : Window(view),
      rocket_(rocket),
      levels_(levels),
      settings_(settings),
      resources_(resources),
      finishLevel_(finishLevel) {}

void RocketWindow::OnFocus() {
    ShowNextLevel();
    ShowProgress();
    focused.Add(rocket_.TaskCompleted.Connect([this] { ShowProgress(); }));
    focused.Add(rocket_.ResourceReceived.Connect([this] { ShowTask(); }));
    focused.Add(node.Find<Button>("GoButton").Clicked.Connect([this] {
        if (rocket_.IsCompleted()) finishLevel_.Execute();
        Close();
    }));
}

void RocketWindow::ShowProgress() {
    node.Find<Text>("GoalProgressText")
        .SetKey(Constants::Localization::RocketWindow::GOALS_PROGRESS,
                {std::to_string(rocket_.CurrentTaskIndex()), std::to_string(rocket_.Tasks().size())});
    node.Find("GoLabel").SetActive(!rocket_.IsCompleted());
    node.Find("NextLevelLabel").SetActive(rocket_.IsCompleted());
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
    auto next = levels_.TakeNextLevels(1).at(0);
    auto* level = LevelsSettings::Find(settings_.mainLevels, next.name);
    if (!level || level->mapData.empty()) return;
    auto look = std::min(static_cast<std::size_t>(next.cycle), level->mapData.size() - 1);
    node.Find<Text>("NextLevelName").SetKey(level->mapData[look].headerNameKey);
    node.Find<Image>("NextLevelImage").Set(level->mapData[look].icon);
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
