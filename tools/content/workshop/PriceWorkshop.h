#pragma once
#include <algorithm>
#include <vector>

#include "app/LevelWithoutWindow.h"
#include "world/economy/LevelSectorInfo.h"

namespace mapwright {

Amount RoundedCoins(double coins);  // two digits, then zeros

// Prices for a level that nobody has played yet: the first sector is nearly free, each further one is dearer.
std::vector<SectorInfo> PriceSectors(int count);

// What one play of a level teaches about its prices.
struct PriceExperience {
    struct Visit {
        double begin = 0, end = 0;  // from the first hex to the last
        double incomePerSecond = 0;
        double seconds = 0;  // how long it should take
        double cost = 0;     // of its hexes

        double Length() const { return std::max(end - begin, 1.0); }
    };
    float firstIncrease = 1;  // of the first sector's hexes, the only ones that are priced before they are seen
    std::vector<Visit> visits;
    double secondsAfterLastHex = 0;  // until the level was finished
};

// Prices a level while it is played. A sector gets its price once the player has all land before it, based on the
// income at that moment, so that all sectors together take the planned time. Played again at these prices, the level
// takes the same course.
class PriceWorkshop {
public:
    PriceWorkshop(LevelWithoutWindow& level, double seconds, PriceExperience experience);

    void Watch();  // call it after everything that the player does

    const std::vector<SectorInfo>& Rows() const { return rows_; }
    PriceExperience Learned() const;  // once the level is finished

private:
    using Visit = PriceExperience::Visit;

    double SecondsFor(int sector) const;
    double CostFor(const Visit& visit, std::size_t index) const;
    double CostOfHexes(int sector) const;
    double PriceOfFirstHex(int sector) const;
    double IncomePerSecond() const { return static_cast<double>(level_.Get<GpmService>().Gpm()) / 60; }
    void PriceNext(int sector);

    LevelWithoutWindow& level_;
    const double& now_;
    const double seconds_;
    const PriceExperience experience_;
    std::vector<SectorInfo> rows_;
    std::vector<Visit> visits_;  // the last one is the sector where the player is
    Visit next_;                 // of the sector after that, once it is priced
};

}  // namespace mapwright
