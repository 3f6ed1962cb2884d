#pragma once
#include <vector>

#include "world/economy/Buildings.h"

namespace mapwright {

// The level's rocket. It asks for one delivery after another. After the last one it is ready to fly, and the player may
// continue to the next level.
class GoalBuilding {
public:
    explicit GoalBuilding(Buildings& buildings);

    // Call this when the buildings are loaded, with the index of the first unfinished task.
    void Initialize(std::vector<PriceAward> tasks, int currentTaskIndex);
    // Completes the current task if all its goods are here, as they may be in a saved level.
    void CompleteReadyTask();
    void CompleteCurrentTask();  // even if goods are missing

    Building* Rocket() const { return rocket_; }  // nullptr on a level without one
    const std::vector<PriceAward>& Tasks() const { return tasks_; }
    int CurrentTaskIndex() const { return currentTaskIndex_; }
    bool IsCompleted() const { return currentTaskIndex_ >= static_cast<int>(tasks_.size()); }
    const PriceAward& GetCurrentTask() const { return tasks_.at(static_cast<std::size_t>(currentTaskIndex_)); }
    bool IsReadyToCompleteTask() const;
    bool IsWaitingForLine() const;  // it asks for goods, but no line brings any

    Event<const ResourceStorage&> ResourceReceived;
    Event<> TaskCompleted;
    Event<> Launched;  // raised by the code that shows the end of the level

private:
    void OfferCurrentTask();

    Buildings& buildings_;
    Building* rocket_ = nullptr;
    std::vector<PriceAward> tasks_;
    int currentTaskIndex_ = 0;
    Connection deliveries_;
};

}  // namespace mapwright
