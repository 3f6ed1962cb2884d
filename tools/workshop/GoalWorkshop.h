#pragma once
#include <map>
#include <optional>
#include <string>

#include "app/LevelWithoutWindow.h"
#include "features/goals/GoalChain.h"

namespace mapwright {

// Finds the goals of a level while it is played once: every goal that the map allows is tried, and those that were
// reached make the list, in the order in which they were, with rewards that fit the income of their time. The player
// doesn't know of them.
class GoalWorkshop {
public:
    struct Milestone {
        GoalInfo goal;
        double second = 0;
        double incomePerSecond = 0;
    };

    explicit GoalWorkshop(LevelWithoutWindow& level);
    GoalWorkshop(const GoalWorkshop&) = delete;

    void Watch();  // after whatever the player did

    // The text of the level's file of goals, a goal a line. Those of the rocket stay as they are in the level.
    std::string Plan() const;

private:
    Milestone At(double second, GoalInfo goal) const;
    std::vector<Milestone> Choose() const;
    void FillGaps(std::vector<Milestone>& milestones) const;
    std::optional<GoalInfo> Pastime(std::string_view type, int number, double from, double to) const;
    Amount Sales(const std::string& goods, double from, double to) const;
    void AskForFirstItem(std::vector<Milestone>& milestones) const;
    GoalReward RewardFor(const Milestone& milestone, int number, int goals) const;
    std::vector<int> FindGoalsByTrain(const std::vector<Milestone>& milestones) const;
    bool CanSendToWarehouse() const;

    LevelWithoutWindow& level_;
    const double& now_;
    GoalChainRecord record_;
    GoalChain proposals_;
    std::vector<Milestone> reached_;
    std::map<const Quest*, double> camps_;              // since when each has been there
    std::set<const Quest*> quests_;                     // that were served
    std::map<double, double> incomes_{{0, 0}};          // the best so far, a second, by the time
    std::map<double, Amount> purse_{{0, 0}};            // by the time
    std::map<std::string, std::vector<double>> sales_;  // when the city got some of these goods
    std::optional<double> warehouseServed_;             // from then on a producer can send to one
    Scope listeners_;
};

}  // namespace mapwright
