#pragma once
#include <map>
#include <optional>
#include <string>

#include "app/LevelWithoutWindow.h"
#include "content/workshop/GoalWatch.h"
#include "features/goals/GoalChain.h"

namespace mapwright {

// What a level's last goals ask for: all land, or also all upgrades, where the land is bought early.
enum class LastWish { Land, AllUpgrades };

// Finds the goals of a level while it is played once. It watches every goal that the map allows, and lists those that
// were reached, in that order, with rewards that fit the price of land at that time. The player doesn't know them.
class GoalWorkshop {
public:
    struct Milestone {
        GoalInfo goal;
        double second = 0;
        double incomePerSecond = 0;
        double nextHex = 0;  // its price
    };

    // The player sees goals once more hexes than `hexesBeforeGoals` are open.
    GoalWorkshop(LevelWithoutWindow& level, int hexesBeforeGoals);
    GoalWorkshop(const GoalWorkshop&) = delete;

    void Watch();  // call it after everything that the player does

    // The list of goals. The rocket asks for the same as in the level.
    LevelGoalInfo Plan(LastWish last) const;

    // Adapts the list to players who claim late, and so find later goals already done and land dearer: such goals are
    // replaced, poor ones pay most of a hex, and rich ones pay stars. A list that is too long for its land loses a
    // goal; the others keep their order and numbers, which saves refer to. Returns whether anything was amiss.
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
    std::optional<double> goalsSeen_;  // since when the player sees them
    GoalChainRecord record_;
    GoalChain proposals_;
    std::vector<Milestone> reached_;
    std::map<const Quest*, double> camps_;              // since when each camp has been there
    std::set<const Quest*> quests_;                     // that were served
    std::map<double, double> incomes_{{0, 0}};          // the best so far, per second, by time
    std::map<double, double> hexes_{{0, 1}};            // the price of the next one, by time
    double lastHex_ = 0;                                // when it was opened
    std::vector<double> mapCoins_;                      // when they were picked up
    std::map<std::string, std::vector<double>> sales_;  // when the city got some of these goods
    std::optional<double> warehouseServed_;             // since when a producer can send to one
    Scope listeners_;
};

// Raises each sales goal that asks for no more than the previous one for the same goods, or for coins: otherwise the
// previous one would seem not to have counted. It rises only a little, or later goals would be done first. Returns
// whether any was raised.
bool LetSalesGrow(std::vector<GoalInfo>& goals);

std::string WriteGoals(const LevelGoalInfo& goals);  // the text of a level's file, one goal per line

// A goal is worth the price of the next hex at the moment when it is claimed. While the connection lives, goals that
// pay coins pay that much, whatever their list says. Afterwards `SetRewards` writes it into the list, so that another
// play takes the same course.
[[nodiscard]] Connection PayWorthOfGoals(LevelWithoutWindow& level);
void SetRewards(LevelGoalInfo& list, const GoalWatch& seen, const PriceIncrementDataLayer& increments);

// Replaces or removes goals that were already done when they appeared, and lets the rocket ask for what the island
// makes in a few minutes.
void Improve(LevelGoalInfo& list, const GoalWatch& seen, const PriceIncrementDataLayer& increments);

}  // namespace mapwright
