#pragma once
#include <map>
#include <vector>

#include "app/LevelWithoutWindow.h"

namespace mapwright {

class GoalItem;

// In coins. If no hex is left to open, the price of the last one.
double PriceOfNextHex(LevelWithoutWindow& level);

double MedianOf(std::vector<double> values);  // 0 if there are none

// Records what one play of a level shows about its land, its goals and its rocket.
class GoalWatch {
public:
    struct Goal {
        double started = 0, completed = 0;  // seconds
        double incomePerSecond = 0;         // when it started
        double nextHex = 0;                 // its price when the goal was claimed
        double paid = 0;                    // its reward in such hexes, if it was coins

        // So fast that the player can't have done anything for it.
        bool WasDoneAtOnce() const { return completed - started < 1; }
        // It wasn't worth the tap.
        bool WasPoor() const { return paid > 0 && paid < 0.5; }
        // It paid for many hexes at once.
        bool WasRich() const { return paid > 15; }
    };
    struct Delivery {
        double first = 0, last = 0;  // when the rocket got the first and the last goods of a task, in seconds
    };

    // The player sees goals once more hexes than `hexesBeforeGoals` are open.
    GoalWatch(LevelWithoutWindow& level, int hexesBeforeGoals);
    GoalWatch(const GoalWatch&) = delete;

    bool IsFirstIsland() const { return level_.Get<LevelProgress>().finishedLevels == 0; }
    const std::map<int, Goal>& Goals() const { return goals_; }  // by id
    const std::vector<Delivery>& Deliveries() const { return deliveries_; }
    // The price of each hex that was bought, in minutes of income.
    const std::vector<double>& MinutesForHexes() const { return minutesForHexes_; }
    double SecondsSinceLastHex() const { return ended_ - lastHex_; }  // until the last goal was claimed

private:
    double IncomePerSecond() const { return static_cast<double>(level_.Get<GpmService>().Gpm()) / 60; }
    void OnStarted(const GoalItem& goal);
    void OnFinished(const GoalItem& goal);

    LevelWithoutWindow& level_;
    const double& now_;
    std::map<int, Goal> goals_;
    std::vector<Delivery> deliveries_;
    std::vector<double> minutesForHexes_;
    double nextHex_ = 0;
    double lastHex_ = 0, ended_ = 0;
    Scope listeners_;
};

}  // namespace mapwright
