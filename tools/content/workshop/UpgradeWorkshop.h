#pragma once
#include <map>
#include <string>

#include "app/LevelWithoutWindow.h"

namespace mapwright {

// Measures the player's average income per minute in each sector, while that is the newest one.
class SectorIncomes {
public:
    explicit SectorIncomes(LevelWithoutWindow& level) : level_(level) {}

    void Watch();  // call it at regular intervals, however long
    const std::map<int, double>& PerMinute() const { return incomes_; }

private:
    LevelWithoutWindow& level_;
    std::map<int, double> incomes_, samples_;
};

// Upgrades that nobody needs, for players who return rich and have little land left to buy.
enum class Luxuries { None, AtTheEnd };

// The text of the level's file of soft upgrades, one per line. Each is priced in minutes of income in the sector where
// it begins to matter. Prices are then raised by a factor that grows from 1 for the first to `dearness` for the last.
std::string PlanSoftUpgrades(LevelWithoutWindow& level, const std::map<int, double>& incomes, Luxuries luxuries,
                             double dearness = 1);

}  // namespace mapwright
