#pragma once
#include <map>
#include <string>

#include "app/LevelWithoutWindow.h"

namespace mapwright {

// What the player earns in an average minute while each sector is his last one.
class SectorIncomes {
public:
    explicit SectorIncomes(LevelWithoutWindow& level) : level_(level) {}

    void Watch();  // as often as one likes, at even times
    const std::map<int, double>& PerMinute() const { return incomes_; }

private:
    LevelWithoutWindow& level_;
    std::map<int, double> incomes_, samples_;
};

// Some upgrades that nobody needs, for who comes back rich and has little land left to buy.
enum class Luxuries { None, AtTheEnd };

// The text of the level's file of soft upgrades, an item a line. Each is priced in minutes of what the player earns in
// the sector where it begins to matter; the dearest costs so many times as much, and those before it between.
std::string PlanSoftUpgrades(LevelWithoutWindow& level, const std::map<int, double>& incomes, Luxuries luxuries,
                             double dearness = 1);

}  // namespace mapwright
