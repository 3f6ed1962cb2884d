#include "economy/GoalBuilding.h"

#include <algorithm>

#include "connections/DragCamera.h"
#include "engine/Haptics.h"
#include "engine/Loop.h"

namespace mapwright {

GoalBuilding::GoalBuilding(Buildings& buildings) : buildings_(buildings) {}

void GoalBuilding::Initialize(std::vector<PriceAward> tasks, int currentTaskIndex) {
    auto rocket = std::ranges::find(buildings_.All(), BuildingTypes::Goal, &Building::Type);
    if (rocket == buildings_.All().end()) return;
    rocket_ = &*rocket;
    tasks_ = std::move(tasks);
    currentTaskIndex_ = std::max(currentTaskIndex, 0);
    OfferCurrentTask();
}

void GoalBuilding::OfferCurrentTask() {
    deliveries_.Close();
    if (IsCompleted()) return buildings_.SetTasks(*rocket_, {});
    buildings_.SetTasks(*rocket_, std::span(&GetCurrentTask(), 1));
    deliveries_ = rocket_->storages.front()->AddedOrRemoved.Connect([this](const StorageChange& change) {
        if (change.amount > 0) ResourceReceived.Raise(change.storage);
        CompleteReadyTask();
    });
}

bool GoalBuilding::IsReadyToCompleteTask() const {
    return rocket_ && !IsCompleted() && rocket_->storages.front()->Count() >= GetCurrentTask().amount;
}

void GoalBuilding::CompleteReadyTask() {
    if (IsReadyToCompleteTask()) CompleteCurrentTask();
}

void GoalBuilding::CompleteCurrentTask() {
    ++currentTaskIndex_;
    OfferCurrentTask();
    buildings_.BreakBuildingConnections(*rocket_);
    TaskCompleted.Raise();
}

Flow<> GoalBuilding::StartFlyAnimation(DragCamera& camera, Haptics& haptics) {
    co_await Seconds(0.5f);
    camera.MoveCameraToHexTween(rocket_->hex, 1);
    camera.SetCameraSize(8.5f);
    camera.SetMoveCamera(false);
    co_await Seconds(1);
    haptics.Play(HapticPreset::Failure);
    Launched.Raise();
    for (int i = 0; i < 10; ++i) {
        co_await Seconds(0.2f);
        haptics.Play(HapticPreset::Failure);
    }
}

}  // namespace mapwright
