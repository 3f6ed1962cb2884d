#include "workshop/PriceWorkshop.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {
namespace {

constexpr double increase = 0.08;         // of the price of a sector's first hex, for each further one
constexpr double minutesForAWayOn = 0.3;  // of income, beside those that every new sector costs
constexpr double shortestVisit = 45;
constexpr double steepestRise = 4;  // from the first hex of a sector to that of the next one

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

double PriceWorkshop::SecondsForAWayOn() const {
    const double increment = level_.Get<PriceIncrementDataLayer>().GetSectorStepPriceIncrement();
    return 60 * increment * (level_.Get<KwoWrapperGameConfig>().sectorPriceGpmCoefficient + minutesForAWayOn);
}

// Of the time that is left, but for the ways on, each sector has its part by its size.
double PriceWorkshop::SecondsFor(int sector) const {
    const int last = level_.GetMap().MaxSector();
    double hexes = 0;
    for (int next = sector; next <= last; ++next) hexes += level_.GetMap().TileCount(next);
    const double left = seconds_ - experience_.secondsAfterLastHex - now_ - (last - sector) * SecondsForAWayOn();
    return std::max(left * level_.GetMap().TileCount(sector) / hexes, shortestVisit);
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
    auto& visit = visits_.back();
    const int sector = static_cast<int>(visits_.size());
    if (visit.end == 0 && map.AreAllTilesOpenInSector(sector)) {
        visit.end = now_;
        if (sector < map.MaxSector()) PriceWayOn();
    }
    if (level_.Get<MapSectors>().Current() > sector) PriceLand(sector + 1);
}

void PriceWorkshop::PriceWayOn() {
    const auto price = TwoDigits(minutesForAWayOn * 60 * IncomePerSecond());
    rows_.push_back({.sectorOpenPrice = std::max(static_cast<std::int32_t>(price), rows_.back().sectorOpenPrice)});
    level_.Get<LevelSectorInfoProvider>().Reprice({rows_});
}

// The slower a level goes, the more time there is for upgrades, and the more the player earns.
double PriceWorkshop::CostFor(const Visit& visit, std::size_t index) const {
    if (index >= experience_.visits.size()) return 2 * visit.incomePerSecond * visit.seconds;
    auto& last = experience_.visits[index];
    const double longer = std::pow(visit.seconds / last.Length(), 1.2);
    const double richer = std::sqrt(visit.incomePerSecond / std::max(last.incomePerSecond, 1.0));
    return last.cost * std::clamp(longer * richer, 0.1, 10.0);
}

void PriceWorkshop::PriceLand(int sector) {
    const auto index = static_cast<std::size_t>(sector) - 1;
    Visit visit{.begin = now_, .incomePerSecond = std::max(IncomePerSecond(), 1.0), .seconds = SecondsFor(sector)};
    const double wanted = CostFor(visit, index);

    auto& row = rows_[index];
    row.tileBasePrice = 1000;
    row.tilePriceIncrease = 1000 * increase;
    level_.Get<LevelSectorInfoProvider>().Reprice({rows_});
    // Further land is never cheaper, and its price leaps only where the first sector ends.
    const double least = 1000 * PriceOfFirstHex(sector - 1) / PriceOfFirstHex(sector);
    const double most = sector > 2 ? steepestRise * least : std::numeric_limits<double>::max();
    const double base = std::ceil(std::clamp(TwoDigits(1000 * wanted / CostOfHexes(sector)), least, most));
    row.tileBasePrice = static_cast<std::int32_t>(base);
    row.tilePriceIncrease = static_cast<float>(TwoDigits(100 * base * increase) / 100);
    level_.Get<LevelSectorInfoProvider>().Reprice({rows_});
    visit.cost = CostOfHexes(sector);
    visits_.push_back(visit);
}

PriceExperience PriceWorkshop::Learned() const {
    const auto& first = visits_.front();
    const double scale = std::clamp(first.seconds / first.Length(), 0.3, 3.0);
    return {.firstIncrease = static_cast<float>(TwoDigits(100 * rows_.front().tilePriceIncrease * scale) / 100),
            .visits = visits_,
            .secondsAfterLastHex = now_ - visits_.back().end};
}

}  // namespace mapwright
