#include "content/workshop/PriceWorkshop.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {
namespace {

// The price of a new region, in units of its first hex. Part of that price is a share of the player's income; even
// without it, the region costs more than one hex.
constexpr double hexesForAWayOn = 4.5, mostHexesForAWayOn = 4.9, fewestHexesForAWayOn = 1.2;
constexpr double minutesForAWayOn = 3.9;  // of income
constexpr double shortestVisit = 45;
constexpr double paceOfFirst = 0.4, paceOfLast = 2.5;                // of the sectors: relative time per hex
constexpr double leastFirstIncrease = 5, dearestFirstIncrease = 10;  // the coins at the start buy the first hexes
constexpr double steepestRise = 4;      // from the first hex of a sector to that of the next one
constexpr double leastIncrease = 0.02;  // of the price of a sector's first hex, for each further one

double TwoDigits(double price) {
    const double step = std::pow(10, std::floor(std::log10(std::max(price, 1.0))) - 1);
    return std::round(price / step) * step;
}

}  // namespace

Amount RoundedCoins(double coins) {
    const double step = std::max(5.0, std::pow(10, std::floor(std::log10(std::max(coins, 1.0))) - 1));
    return RoundUp(step * std::max(1.0, std::round(coins / step)));
}

std::vector<SectorInfo> PriceSectors(int count) {
    std::vector<SectorInfo> rows{{.tileBasePrice = 1, .tilePriceIncrease = 1}};
    const float growth = std::min(4.5f, std::pow(1e6f, 1 / static_cast<float>(count)));
    for (float price = 40; std::ssize(rows) < count; price *= growth)
        rows.push_back({.tileBasePrice = static_cast<std::int32_t>(price),
                        .tilePriceIncrease = std::round(price * 0.12f),
                        .sectorOpenPrice = static_cast<std::int32_t>(price * 7)});
    return rows;
}

PriceWorkshop::PriceWorkshop(LevelWithoutWindow& level, double seconds, PriceExperience experience)
    : level_(level),
      now_(level.Get<Buildings>().now),
      seconds_(seconds),
      experience_(std::move(experience)),
      rows_{{.tileBasePrice = 1, .tilePriceIncrease = experience_.firstIncrease}} {
    level_.Get<LevelSectorInfoProvider>().Reprice({rows_});
    visits_.push_back({.seconds = SecondsFor(1), .cost = CostOfHexes(1)});
}

// Divides the time that is left, apart from that for opening regions, among the sectors by size. An island begins
// briskly, and its last land is the dearest.
double PriceWorkshop::SecondsFor(int sector) const {
    const int last = level_.GetMap().MaxSector();
    const auto partOf = [&](int any) {
        return level_.GetMap().TileCount(any) * std::lerp(paceOfFirst, paceOfLast, (any - 1.0) / (last - 1.0));
    };
    double parts = 0;
    for (int next = sector; next <= last; ++next) parts += partOf(next);
    const int ways = sector == 1 ? last - 1 : last - sector + 1;
    const double left = seconds_ - experience_.secondsAfterLastHex - now_ - 60 * minutesForAWayOn * ways;
    return std::max(left * partOf(sector) / parts, shortestVisit);
}

double PriceWorkshop::CostOfHexes(int sector) const {
    auto& prices = level_.Get<ITilePriceCalculationService>();
    double cost = 0;
    for (int open = level_.GetMap().OpenCount(sector); open < level_.GetMap().TileCount(sector); ++open)
        cost += static_cast<double>(prices.CalculateCloseTilePrice(sector, open).amount);
    return cost;
}

double PriceWorkshop::PriceOfFirstHex(int sector) const {
    return static_cast<double>(level_.Get<ITilePriceCalculationService>().CalculateCloseTilePrice(sector, 0).amount);
}

void PriceWorkshop::Watch() {
    auto& map = level_.GetMap();
    const int sector = static_cast<int>(visits_.size());
    if (auto& visit = visits_.back(); visit.end == 0 && map.AreAllTilesOpenInSector(sector)) {
        visit.end = now_;
        if (sector < map.MaxSector()) PriceNext(sector + 1);
    }
    if (level_.Get<MapSectors>().Current() > sector) {
        next_.begin = now_;
        visits_.push_back(next_);
    }
}

// The slower a level goes, the more time there is for upgrades, and the more the player earns.
double PriceWorkshop::CostFor(const Visit& visit, std::size_t index) const {
    if (index >= experience_.visits.size()) return 2 * visit.incomePerSecond * visit.seconds;
    auto& last = experience_.visits[index];
    const double longer = std::pow(visit.seconds / last.Length(), 1.2);
    const double richer = std::sqrt(visit.incomePerSecond / std::max(last.incomePerSecond, 1.0));
    return last.cost * std::clamp(longer * richer, 0.1, 10.0);
}

void PriceWorkshop::PriceNext(int sector) {
    next_ = {.incomePerSecond = std::max(IncomePerSecond(), 1.0), .seconds = SecondsFor(sector)};
    const double wanted = CostFor(next_, static_cast<std::size_t>(sector) - 1);
    const double hexes = level_.GetMap().TileCount(sector);

    auto& prices = level_.Get<LevelSectorInfoProvider>();
    auto& row = rows_.emplace_back(SectorInfo{.tileBasePrice = 1000});
    prices.Reprice({rows_});
    const double coinsForOne = PriceOfFirstHex(sector) / 1000;
    const double shareOfIncome = static_cast<double>(prices.GetSectorOpenPrice(sector).amount);
    // Further land is never cheaper, and its price leaps only where the first sector ends.
    const double least =
        std::max(PriceOfFirstHex(sector - 1), shareOfIncome / (mostHexesForAWayOn - fewestHexesForAWayOn));
    const double most = sector > 2 ? steepestRise * PriceOfFirstHex(sector - 1) : std::numeric_limits<double>::max();
    const double wish = std::min(60 * minutesForAWayOn / hexesForAWayOn * next_.incomePerSecond,
                                 wanted / hexes / (1 + leastIncrease * (hexes - 1) / 2));
    const double first = std::ceil(std::max(TwoDigits(std::min(wish, most) / coinsForOne), least / coinsForOne));
    row.tileBasePrice = static_cast<std::int32_t>(first);
    // Hexes get dearer one by one, until the sector as a whole costs what it should.
    const double increase = 2 * (wanted / coinsForOne / hexes - first) / std::max(hexes - 1, 1.0);
    row.tilePriceIncrease = static_cast<float>(TwoDigits(100 * std::max(increase, leastIncrease * first)) / 100);
    prices.Reprice({rows_});

    const double hex = PriceOfFirstHex(sector);
    const double way = std::max(hexesForAWayOn * hex - shareOfIncome, fewestHexesForAWayOn * hex);
    const double increment = level_.Get<PriceIncrementDataLayer>().GetSectorStepPriceIncrement();
    row.sectorOpenPrice = static_cast<std::int32_t>(std::ceil(TwoDigits(way / increment)));
    prices.Reprice({rows_});
    next_.cost = CostOfHexes(sector);
}

PriceExperience PriceWorkshop::Learned() const {
    const auto& first = visits_.front();
    const double scale = std::clamp(first.seconds / first.Length(), 0.3, 3.0);
    const double increase =
        std::clamp(rows_.front().tilePriceIncrease * scale, leastFirstIncrease, dearestFirstIncrease);
    return {.firstIncrease = static_cast<float>(TwoDigits(100 * increase) / 100),
            .visits = visits_,
            .secondsAfterLastHex = now_ - visits_.back().end};
}

}  // namespace mapwright
