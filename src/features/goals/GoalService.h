#pragma once
#include "features/goals/GoalChain.h"
#include "services/persistence/LevelSlot.h"

namespace mapwright {

class FinishLevelCommand;
class GoalBuilding;
class GoalInfoProvider;
class GuideStatus;
class MainLevelRepository;
class Map;
struct KwoWrapperGameConfig;

// What the goals bar, the marker and the lessons ask on either map.
class IGoalService {
public:
    virtual ~IGoalService() = default;
    virtual GoalChain& Chain() = 0;  // the running goals, their events and their claims
    virtual int CompletedGoalsCount() const = 0;
    int TotalGoalsCount() { return static_cast<int>(Chain().List().size()); }
    virtual bool AreGoalsCycled() const { return false; }  // the current goals have been there before
    virtual bool IsGoalFunctionalityVisible() const = 0;
    virtual bool IsNextLevelAvailable() const { return false; }  // the way to it is open
};

// The goals of a level of the main map, three at a time, the chest for all of them, and the way on to the next level.
// While the level's list can't be read nothing is offered, and the record stays as it is.
class GoalService : public IGoalService {
public:
    struct Services {
        GoalChain::Services& forChain;
        const GoalInfoProvider& goals;
        PlayedLevel& level;
        const Map& map;
        const GoalBuilding& rocket;
        const GuideStatus& guides;
        const KwoWrapperGameConfig& config;
        const MainLevelRepository* levels;  // this level and the next; nullptr for a level that is played alone
        FinishLevelCommand* finishLevel;    // nullptr there too
    };
    static constexpr int MAX_ACTIVE_GOAL_COUNT = 3;

    explicit GoalService(const Services& services);
    ~GoalService() override;

    void Initialize();

    GoalChain& Chain() override { return chain_; }
    int CompletedGoalsCount() const override;
    bool AreAllGoalsCompleted() const;
    bool IsGoalFunctionalityVisible() const override;

    GoalReward LevelChest() const;
    bool IsChestOpened() const;
    bool IsChestReadyToOpen() const { return AreAllGoalsCompleted() && !IsChestOpened(); }
    Refusal TryOpenChest();

    bool IsNextLevelAvailable() const override;
    Refusal TryFinishLevel();

private:
    GoalChainPolicy Policy();
    void AskForRocketAgain();

    const Services services_;
    LevelSlot<GoalUserData> data_;
    GoalChain chain_;
    bool isRunning_ = false;
};

}  // namespace mapwright
