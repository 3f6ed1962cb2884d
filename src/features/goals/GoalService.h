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

// The goals of either map, for code that works on both.
class IGoalService {
public:
    virtual ~IGoalService() = default;
    virtual GoalChain& Chain() = 0;  // the running goals, their events and their claims
    virtual int CompletedGoalsCount() const = 0;
    int TotalGoalsCount() { return static_cast<int>(Chain().List().size()); }
    virtual bool AreGoalsCycled() const { return false; }  // the player has reached the goals that repeat
    virtual bool IsGoalFunctionalityVisible() const = 0;
    virtual bool IsNextLevelAvailable() const { return false; }  // the player may leave for it
};

// Runs the goals of a level of the main map, three at a time, hands out the chest for finishing them all, and lets the
// player leave for the next level. If the level's list can't be read, nothing is offered and the record stays as it is.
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
