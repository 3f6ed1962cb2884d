#include "world/economy/GoalBuilding.h"

#include <algorithm>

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

bool GoalBuilding::IsWaitingForLine() const {
    return rocket_ && !rocket_->connectable.inTransfers.empty() && !rocket_->connectable.isConnectedTo;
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

}  // namespace mapwright
