#pragma once
#include <map>
#include <optional>
#include <string>

#include "app/LevelWithoutWindow.h"
#include "features/goals/GoalChain.h"
#include "workshop/GoalWatch.h"

namespace mapwright {

// What a level asks for to its end. Where land is soon bought, upgrades are left.
enum class LastWish { Land, AllUpgrades };

// Finds the goals of a level while it is played once: every goal that the map allows is tried, and those that were
// reached make the list, in the order in which they were, with rewards that fit the income of their time. The player
// doesn't know of them.
class GoalWorkshop {
public:
    struct Milestone {
        GoalInfo goal;
        double second = 0;
        double incomePerSecond = 0;
        double nextHex = 0;  // its price
    };

    GoalWorkshop(LevelWithoutWindow& level, int hexesBeforeGoals);  // which the player sees from then on
    GoalWorkshop(const GoalWorkshop&) = delete;

    void Watch();  // after whatever the player did

    // Those of the rocket stay as they are in the level.
    LevelGoalInfo Plan(LastWish last) const;

    // For who claims late, and so finds later goals done and land dearer: gives him something to do, and half a hex for
    // it. A list that is too long for its land loses a goal; the others keep their order and numbers, for the sake of
    // saves. Tells whether anything was amiss.
    bool Mend(LevelGoalInfo& list, const GoalWatch& seen) const;

private:
    Milestone At(double second, GoalInfo goal) const;
    std::vector<Milestone> ChooseAll(double secondsPerMoment) const;
    std::vector<Milestone> Choose(double secondsPerMoment) const;
    void FillGaps(std::vector<Milestone>& milestones, double secondsPerMoment) const;
    std::optional<GoalInfo> Pastime(std::string_view type, int number, double from, double to) const;
    bool IsFirstIsland() const;
    double SecondsOfSales() const;
    Amount Sales(const std::string& goods, double from, double to) const;
    void AskForFirstItem(std::vector<Milestone>& milestones) const;
    GoalReward RewardFor(const Milestone& milestone, int number, int goals) const;
    std::vector<int> FindGoalsByTrain(const std::vector<GoalInfo>& goals) const;
    GoalInfo SomethingToDo(const std::vector<GoalInfo>& goals, int number, double from) const;
    bool CanSendToWarehouse() const;

    LevelWithoutWindow& level_;
    const int hexesBeforeGoals_;
    const double& now_;
    std::optional<double> goalsSeen_;  // since when
    GoalChainRecord record_;
    GoalChain proposals_;
    std::vector<Milestone> reached_;
    std::map<const Quest*, double> camps_;              // since when each has been there
    std::set<const Quest*> quests_;                     // that were served
    std::map<double, double> incomes_{{0, 0}};          // the best so far, a second, by the time
    std::map<double, double> hexes_{{0, 1}};            // what the next one cost, by the time
    double lastHex_ = 0;                                // when it was opened
    std::vector<double> mapCoins_;                      // when they were picked up
    std::map<std::string, std::vector<double>> sales_;  // when the city got some of these goods
    std::optional<double> warehouseServed_;             // from then on a producer can send to one
    Scope listeners_;
};

// Raises each goal for sales that asks for no more than the last one of the same goods, or of coins, since it would
// look as if that one hadn't counted. It is raised only a little: if it took long, the goals after it would be done
// before it. Tells whether any was raised.
bool LetSalesGrow(std::vector<GoalInfo>& goals);

std::string WriteGoals(const LevelGoalInfo& goals);  // the text of a level's file, a goal a line

// A goal is worth a part of the next hex at the moment when it is claimed. While the connection lives, goals pay that
// much, whatever their list says; afterwards `SetRewards` writes it into the list, and another play takes the same
// course.
[[nodiscard]] Connection PayWorthOfGoals(LevelWithoutWindow& level);
void SetRewards(LevelGoalInfo& list, const GoalWatch& seen, const PriceIncrementDataLayer& increments);

// Goals that were done when they appeared ask for something else, and the rocket asks for what the island makes in some
// minutes.
void Improve(LevelGoalInfo& list, const GoalWatch& seen, const PriceIncrementDataLayer& increments);

}  // namespace mapwright
