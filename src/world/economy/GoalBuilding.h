#pragma once
#include <vector>

#include "world/economy/Buildings.h"

namespace mapwright {

// The rocket of a level. It takes its deliveries one after the other; after the last one it is ready to fly, and the
// player may go on to the next level.
class GoalBuilding {
public:
    explicit GoalBuilding(Buildings& buildings);

    // When the buildings are loaded. The index is that of the first task which is still to be done.
    void Initialize(std::vector<PriceAward> tasks, int currentTaskIndex);
    // Ends the task under way if all its goods are here, as a saved level may find them.
    void CompleteReadyTask();
    void CompleteCurrentTask();  // whatever is still missing

    Building* Rocket() const { return rocket_; }  // nullptr on a level without one
    const std::vector<PriceAward>& Tasks() const { return tasks_; }
    int CurrentTaskIndex() const { return currentTaskIndex_; }
    bool IsCompleted() const { return currentTaskIndex_ >= static_cast<int>(tasks_.size()); }
    const PriceAward& GetCurrentTask() const { return tasks_.at(static_cast<std::size_t>(currentTaskIndex_)); }
    bool IsReadyToCompleteTask() const;
    bool IsWaitingForLine() const;  // it asks for goods, and no line brings any

    Event<const ResourceStorage&> ResourceReceived;
    Event<> TaskCompleted;
    Event<> Launched;  // raised by who ends the level

private:
    void OfferCurrentTask();

    Buildings& buildings_;
    Building* rocket_ = nullptr;
    std::vector<PriceAward> tasks_;
    int currentTaskIndex_ = 0;
    Connection deliveries_;
};

}  // namespace mapwright
