#include "world/levels/analytics/AnalyticsDataAggregator.h"

#include <algorithm>

#include "services/core/ids/ResourceIds.h"
#include "services/persistence/GameStateDataLayer.h"
#include "world/economy/Buildings.h"
#include "world/economy/GpmService.h"
#include "world/economy/WalletService.h"
#include "world/levels/MainLevelRepository.h"
#include "world/map/MapRules.h"

namespace mapwright {
namespace {

namespace Main = Constants::UserResource;
namespace Capture = CtConstants::Resource;

struct NamedCurrency {
    std::string_view name, id;
};
constexpr NamedCurrency mainCurrencies[] = {
    {"soft", Main::COIN}, {"hard", Main::CRYSTAL}, {"stars", Main::STAR}, {"tickets", Main::SKIP_TICKET}};
constexpr NamedCurrency eventCurrencies[] = {{"coins", Capture::COIN}, {"stars", Capture::STAR},
                                             {"hard", Main::CRYSTAL},  {"tickets", Main::SKIP_TICKET},
                                             {"books", Capture::BOOK}, {"tokens", Capture::ROYAL_MACHINE_TOKEN}};

bool CountsAsPlayers(const Building& building, const Map& map, const MapRules& rules) {
    return rules.CountsAsPlayers(map.At(building.hex));
}

}  // namespace

Json AnalyticsDataAggregator::GetLevelData() const {
    ProgressFigures figures;
    for (auto* source : services_.sources) source->Describe(figures);
    int upgrades = 0, highestLevel = 0;
    for (auto& building : services_.buildings.All()) {
        if (!CountsAsPlayers(building, services_.map, services_.rules)) continue;
        upgrades += building.level - 1;
        highestLevel = std::max(highestLevel, building.level);
    }

    Json data = Json::Object();
    data.Set("continent_name", services_.mainLevels ? services_.mainLevels->CurrentLevelName() : services_.level.name);
    data.Set("building_upgrades_count", upgrades);
    data.Set("common_upgrades_count", figures.boughtSoftUpgrades);
    data.Set("max_building_upgrade", highestLevel - 1);
    data.Set("items_count", IsEventMap() ? 0 : figures.items);
    data.Set("advisors_count", IsEventMap() ? figures.advisors : 0);
    data.Set("gold_per_minute", services_.gpm.Gpm());
    data.Set("goals_completed", figures.completedGoals);
    data.Set("goals_total_count", figures.totalGoals);
    if (IsEventMap()) data.Set("is_goals_cycled", figures.areGoalsCycled);
    data.Set("x2_booster_active", figures.isActiveSpeedBoost ? 1 : 0);
    data.Set("x2_income_active", figures.isActiveMultiplier ? 1 : 0);
    data.Set("interstitials_count", services_.gameState->interOnLevelCount);
    data.Set("rewarded_count", services_.gameState->rewardedOnLevelCount);
    data.Set("enemy_hex_captured", figures.capturedEnemyHexes);
    data.Set("total_hex_captured", figures.capturedHexes);
    data.Set("building_data", BuildingGroups(figures));
    data.Set("currencies", Currencies());
    return data;
}

// Counts open producers by level and type. The groups are in the order in which they first occur.
Json AnalyticsDataAggregator::BuildingGroups(const ProgressFigures& figures) const {
    struct Group {
        std::pair<int, std::optional<std::string>> key;
        int count = 0;
    };
    std::vector<Group> groups;
    for (auto& building : services_.buildings.All()) {
        if (!building.open || !IsProducer(building.Type()) ||
            !CountsAsPlayers(building, services_.map, services_.rules))
            continue;
        const std::pair key{building.level, figures.productionType(building.data->producedResource)};
        auto group = std::ranges::find(groups, key, &Group::key);
        ++(group == groups.end() ? groups.emplace_back(Group{key}) : *group).count;
    }
    Json list = Json::Array();
    for (auto& [key, count] : groups)
        list.Append(
            Json::Object({{"Level", key.first}, {"Production_type", key.second.value_or("-")}, {"Count", count}}));
    return list;
}

Json AnalyticsDataAggregator::Currencies() const {
    using List = std::span<const NamedCurrency>;
    Json counts = Json::Object();
    for (auto& [name, id] : IsEventMap() ? List(eventCurrencies) : List(mainCurrencies))
        counts.Set(name, services_.wallet.GetAmount(id));
    return counts;
}

bool AnalyticsDataAggregator::IsEventMap() const { return services_.rules.progress == ProgressFiguresOf::Event; }

}  // namespace mapwright
