#include "content/workshop/UpgradeWorkshop.h"

#include <fmt/ranges.h>

#include <cmath>
#include <set>

#include "content/workshop/PriceWorkshop.h"
#include "content/workshop/UpgradeNumbers.h"
#include "features/level_features/soft_upgrades/SoftUpgradeItem.h"

namespace mapwright {
namespace {

constexpr Amount mostForTheFirst = 75;    // what the lesson gives for it
constexpr double mostTimesTheLast = 1.6;  // if upgrades are dear, so that no single one holds the player up

struct Idea {
    UpgradeType type;
    std::string goods;  // the readable id, which is also the key of their name
    int percent;
    double coins;
    Amount crystals = 0;
};

// Upgrades speed up everything that is made, and raise the price of goods that no other building needs.
std::vector<Idea> CollectIdeas(LevelWithoutWindow& level, std::map<int, double> incomes, Luxuries luxuries) {
    using enum UpgradeType;
    std::set<ResourceId> consumed;
    std::multimap<int, const Building*> bySector;
    for (auto& building : level.Get<Buildings>().All()) {
        bySector.emplace(level.GetMap().At(building.hex).sector, &building);
        if (building.generator)
            for (auto& input : building.generator->in) consumed.insert(input.storage->Resource());
    }

    std::vector<Idea> ideas;
    std::string finest;
    auto add = [&](UpgradeType type, const std::string& goods, int percent, double coins) {
        auto isSame = [&](auto& idea) { return idea.type == type && idea.goods == goods && idea.percent == percent; };
        if (std::ranges::none_of(ideas, isSame)) ideas.push_back({type, goods, percent, coins});
    };
    for (auto [sector, building] : bySector) {
        const double minute = incomes[sector];
        if (building->kind->isWarehouse) add(WarehouseTransferSpeed, "", 20, 0.45 * minute);
        if (building->Type() == BuildingTypes::Port) add(ShipCapacityIncrease, "", 25, 0.5 * minute);
        if (building->Type() == BuildingTypes::RailroadStation) add(RailwayCapacityIncrease, "", 25, 0.5 * minute);
        if (!building->generator) continue;
        auto& goods = *level.Get<ResourceSettingsProvider>().TryGetResourceType(building->generator->out->Resource());
        add(GeneratorSpeed, goods.localizationNameKey, 10, (building->generator->in.empty() ? 0.25 : 0.4) * minute);
        if (consumed.contains(goods.guid)) continue;
        finest = goods.localizationNameKey;
        add(TradeBonusResource, finest, 10, 0.6 * minute);
        // Players who have all the land still find something to buy.
        add(TradeBonusResource, finest, 15, 2 * minute);
        add(TradeBonusResource, finest, 25, 4 * minute);
    }
    add(MapCoin, "", 25, 0.8 * incomes.begin()->second);
    add(MapCoin, "", 50, 0.8 * incomes.rbegin()->second);
    std::ranges::stable_sort(ideas, {}, &Idea::coins);
    // With all upgrades, the player earns several times as much per minute as is measured here.
    if (luxuries == Luxuries::AtTheEnd) {
        const double minute = incomes.rbegin()->second;
        ideas.push_back({GeneratorSpeed, finest, 20, 28 * minute});
        ideas.push_back({MapCoin, "", 75, 40 * minute});
        ideas.push_back({TradeBonusResource, finest, 40, 56 * minute});
        ideas.push_back({TradeBonusResource, finest, 60, 84 * minute});
        ideas.push_back({TradeBonusResource, finest, 100, 140 * minute});
    }
    ideas.push_back({TradeBonusResource, finest, 50, 0, 25});
    ideas.push_back({MapCoin, "", 100, 0, 40});
    return ideas;
}

}  // namespace

void SectorIncomes::Watch() {
    const int sector = level_.Get<MapSectors>().Current();
    incomes_[sector] += (static_cast<double>(level_.Get<GpmService>().Gpm()) - incomes_[sector]) / ++samples_[sector];
}

std::string PlanSoftUpgrades(LevelWithoutWindow& level, const std::map<int, double>& incomes, Luxuries luxuries,
                             double dearness) {
    const double increment = level.Get<PriceIncrementDataLayer>().GetSoftUpgradePriceIncrement();
    UpgradeNumbers numbers(level.Get<LevelData>().name);
    std::vector<std::string> lines;
    double most = static_cast<double>(mostForTheFirst) * increment;
    const auto ideas = CollectIdeas(level, incomes, luxuries);
    for (auto& idea : ideas) {
        const double place = static_cast<double>(lines.size()) / static_cast<double>(ideas.size());
        double coins = idea.coins * std::pow(dearness, place);
        if (dearness > 1) coins = std::min(coins, most);
        most = mostTimesTheLast * coins;
        const Amount price = idea.crystals > 0 ? idea.crystals : RoundedCoins(coins / increment);
        auto item = Json::Object({{"id", 0}, {"type", NameOf(idea.type)}});
        if (!idea.goods.empty()) item.Set("resource", idea.goods);
        item.Set("x", idea.percent);
        item.Set("id", numbers.FindOrAdd(item));
        item.Set("price", lines.empty() ? std::min(price, mostForTheFirst) : price);
        if (idea.crystals > 0) item.Set("currencyGuid", "currency_crystals");
        lines.push_back(item.Write());
    }
    numbers.Save();
    return fmt::format("[\n{}\n]", fmt::join(lines, ",\n"));
}

}  // namespace mapwright
