#include "workshop/GoalWorkshop.h"

#include <set>

#include "engine/data/TemporaryFolder.h"
#include "features/goals/GoalService.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/core/resources/KnownResources.h"
#include "services/query/Query.h"
#include "workshop/PriceWorkshop.h"
#include "workshop/Roads.h"
#include "world/connections/ConnectionBlocker.h"
#include "world/levels/GoalInfoProvider.h"

namespace mapwright {
namespace {

using namespace GoalStrategy;

constexpr double leastSecondsBetweenGoals = 20;  // but for those that the level's story needs
constexpr double mostSecondsBetweenGoals = 70;
constexpr double optionalGoals = 40, goalsInGaps = 40;  // about the most of them, in a long level
constexpr std::size_t mostGoals = 100;                  // beside those in gaps
constexpr double secondsOfIncomeForAGoal = 4;
constexpr double secondsOfIncomeToAdd = 40, mostSecondsOfIncomeToHold = 150;  // to what the player has already
constexpr double secondsOfSales = 90;
constexpr double longestGrowth = 20 * 60;  // of a city, that is worth waiting for
constexpr Amount leastCoins = 5, leastSales = 10, mostSales = 60, fewestMapCoins = 1, mostMapCoins = 3;
constexpr int firstChest = 4, goalsPerChest = 9, mostChests = 12;

using Milestone = GoalWorkshop::Milestone;

std::string Readable(const auto& id) { return std::string(IdToGuidConverter::GetId(ResourceId(id.Text()))); }

GoalInfo Ask(std::string_view type, Amount n = 0) { return {.type = std::string(type), .targetValueN = n}; }

GoalInfo BuildingGoal(std::string_view type, const Building& building, Amount n) {
    auto goal = Ask(type, n);
    goal.buildingNType = Readable(building.data->guid);
    return goal;
}

// Only what the player can't have left behind for good, and no level of a building that needs a card.
class Proposals {
public:
    explicit Proposals(LevelWithoutWindow& level) : level_(level) {
        for (auto& building : level.Get<Buildings>().All()) Consider(building);
        for (int sector = 1; sector <= level.GetMap().MaxSector(); ++sector) {
            if (sector < level.GetMap().MaxSector()) Add(Ask(OPEN_ALL_HEXEX_IN_SECTOR, sector));
            for (int buildingLevel : {2, 3}) {
                auto upgradeAll = Ask(UPGRADE_ALL_BUILDINGS_IN_N_SECTOR_TO_M_LEVEL, sector);
                upgradeAll.targetValueM = buildingLevel;
                Add(upgradeAll);
            }
        }
        for (Amount count : {2, 5, 9, 14}) Add(Ask(BUY_SOFT_UPGRADE_N_TIMES, count));
        Add(Ask(BUY_ALL_SOFT_UPGRADES));
        Add(Ask(OPEN_ALL_SECTORS));
    }

    std::vector<GoalInfo> goals;

private:
    void Add(GoalInfo goal) {
        if (!known_.insert(WriteJson(goal)).second) return;
        goal.id = static_cast<int>(goals.size()) + 1;
        goals.push_back(std::move(goal));
    }

    void Consider(const Building& building) {
        using enum BuildingTypes;
        const auto type = building.Type();
        if (IsProducer(type) || type == Warehouse || type == Goal || type == Port || type == RailroadStation)
            Add(BuildingGoal(OPEN_BUILDING, building, 1));
        if (type == City)
            for (int level = 2; level <= building.MaxLevel(); ++level)
                Add(BuildingGoal(LEVEL_UP_BUILDING, building, level));
        if (building.generator) ConsiderProducer(building);
    }

    void ConsiderProducer(const Building& producer) {
        const auto product = producer.data->producedResource;
        auto sale = Ask(SELL_RESOURCE_N_TIMES_TO_CITY, 1);
        sale.resourceType = Readable(product);
        Add(sale);
        auto* item = level_.Get<InventoryFeature>().TryGetItemByResource(product);
        for (int level = 2; item && level <= item->upgradeInfo.GetBlockHouseLevel(0); ++level)
            Add(BuildingGoal(LEVEL_UP_BUILDING, producer, level));
        for (auto& to : level_.Get<Buildings>().All()) {
            if (&to == &producer || !to.FindByResource(product) || !(to.generator || to.Type() == BuildingTypes::City))
                continue;
            auto line = BuildingGoal(CONNECT_BUILDINGS, producer, 1);
            line.buildingMType = Readable(to.data->guid);
            Add(line);
        }
    }

    LevelWithoutWindow& level_;
    std::set<std::string> known_;
};

Amount Coins(double amount, float increment) { return std::max(leastCoins, RoundedCoins(amount / increment)); }

// Without what is 0 or false.
Json Tidy(const Json& tree) {
    if (!tree.IsObject()) return tree;
    Json::Members members;
    for (auto& [name, value] : tree.GetMembers())
        if (value != Json(0) && value != Json(false)) members.emplace_back(name, Tidy(value));
    return Json::Object(std::move(members));
}

std::string Write(const std::vector<Milestone>& milestones, const std::vector<int>& byTrain, bool isEpicChest) {
    std::vector<std::string> lines;
    for (auto& milestone : milestones) lines.push_back(Tidy(*Json::Parse(WriteJson(milestone.goal))).Write());
    const auto trains = byTrain.empty() ? "" : fmt::format("\"goalsByTrain\": [{}], ", fmt::join(byTrain, ", "));
    return fmt::format("{{\"isEpicChest\": {}, {}\"goalInfos\": [\n{}\n]}}", isEpicChest, trains,
                       fmt::join(lines, ",\n"));
}

// On the largest islands every second of what comes up most often gives way.
void ThinOut(std::vector<Milestone>& milestones) {
    for (auto type : {CONNECT_BUILDINGS, LEVEL_UP_BUILDING, SELL_RESOURCE_N_TIMES_TO_CITY, OPEN_BUILDING})
        if (milestones.size() > mostGoals)
            std::erase_if(milestones,
                          [&, number = 0](auto& one) mutable { return one.goal.type == type && ++number % 2 == 0; });
}

}  // namespace

GoalWorkshop::GoalWorkshop(LevelWithoutWindow& level)
    : level_(level),
      now_(level.Get<Buildings>().now),
      proposals_({.completion = GoalChainPolicy::Completion::Latched}, record_, level.Get<GoalChain::Services>()) {
    proposals_.Restart(Proposals(level).goals);
    listeners_.Add(proposals_.GoalCompleted.Connect([this](auto& goal) { reached_.push_back({goal.Info(), now_}); }));
    // Each quest counts once: one that comes again after more hexes never does for who collects it late.
    auto& quests = level.Get<MapQuestsFeature>();
    for (auto& quest : quests.Quests()) camps_.emplace(&quest, 0);
    listeners_.Add(quests.OnMapQuestActivate.Connect([this](const Quest& quest) { camps_.emplace(&quest, now_); }));
    listeners_.Add(quests.OnMapQuestDeactivate.Connect([this](const Quest& quest) {
        if (!quests_.insert(&quest).second) return;
        // Who is asked for a quest sees its camp, but hasn't served it. The first chest doesn't wait for any.
        const double afterFirstChest = reached_.size() > firstChest + 1 ? reached_[firstChest + 1].second : now_;
        reached_.push_back({Ask(COMPLETE_N_QUESTS), std::max((camps_[&quest] + now_) / 2, afterFirstChest)});
    }));
    for (auto& city : level.Get<Cities>().All())
        for (auto* storage : city.building->storages)
            if (storage != city.exchangeStorage)
                listeners_.Add(storage->AddedOrRemoved.Connect(
                    [this, &sales = sales_[Readable(storage->Resource())]] { sales.push_back(now_); }));
}

void GoalWorkshop::Watch() {
    proposals_.Tick();
    const double income = static_cast<double>(level_.Get<GpmService>().Gpm()) / 60;
    incomes_.emplace(now_, std::max(income, incomes_.rbegin()->second));
    purse_.emplace(now_, level_.Get<WalletService>().Coin().Count());
    if (!warehouseServed_ && CanSendToWarehouse()) warehouseServed_ = now_;
}

bool GoalWorkshop::CanSendToWarehouse() const {
    auto& buildings = level_.Get<Buildings>();
    for (auto& to : buildings.All())
        for (auto& from : buildings.All())
            if (to.Type() == BuildingTypes::Warehouse && to.open && from.open && from.generator &&
                !IsConnectionIntersected(level_.GetMap(), buildings, from, to))
                return true;
    return false;
}

Milestone GoalWorkshop::At(double second, GoalInfo goal) const {
    return {std::move(goal), second, std::prev(incomes_.upper_bound(second))->second};
}

// New land, new buildings and their goods tell the level's story; of the rest there is only so much as time leaves
// room for. The first line to the city stands for all others that end there.
std::vector<Milestone> GoalWorkshop::Choose() const {
    std::vector<Milestone> chosen;
    const double leastSeconds = std::max(leastSecondsBetweenGoals, now_ / optionalGoals);
    double last = 0, lastGrowth = 0;
    bool hasLineToCity = false;
    Amount sales = 0, quests = 0;
    auto reached = reached_;
    std::ranges::stable_sort(reached, {}, &Milestone::second);
    for (auto& [info, second, income] : reached) {
        auto milestone = At(second, info);
        auto& goal = milestone.goal;
        if (goal.type == COMPLETE_N_QUESTS) goal.targetValueN = ++quests;
        if (goal.type == CONNECT_BUILDINGS && goal.buildingMType == "city" && std::exchange(hasLineToCity, true))
            continue;
        if (goal.type == SELL_RESOURCE_N_TIMES_TO_CITY)
            goal.targetValueN = std::min(5 * ++sales, Sales(goal.resourceType, second, second + secondsOfSales));
        if (goal.type == LEVEL_UP_BUILDING && goal.buildingNType == "city" &&
            second - std::exchange(lastGrowth, second) > longestGrowth)
            continue;
        const bool isOptional =
            goal.type == LEVEL_UP_BUILDING || goal.type == BUY_SOFT_UPGRADE_N_TIMES || goal.targetValueM > 2;
        if (isOptional && second - last < leastSeconds) continue;
        last = second;
        chosen.push_back(std::move(milestone));
    }
    ThinOut(chosen);
    return chosen;
}

// What the city got of these goods, in fives.
Amount GoalWorkshop::Sales(const std::string& goods, double from, double to) const {
    const auto found = sales_.find(goods);
    if (found == sales_.end()) return 0;
    const auto count = std::ranges::count_if(found->second, [&](double time) { return time >= from && time < to; });
    return std::clamp(count / 5 * 5, leastSales, mostSales);
}

// A goal that keeps the player company between two moments; none if this kind would be done at once.
std::optional<GoalInfo> GoalWorkshop::Pastime(std::string_view type, int number, double from, double to) const {
    auto goal = Ask(type);
    const double income = At(to, {}).incomePerSecond;
    const float coinTask = level_.Get<PriceIncrementDataLayer>().GetGoalCollectCoinTask();
    if (type == COLLECT_N_MAP_COINS) goal.targetValueN = std::min(fewestMapCoins + number, mostMapCoins);
    if (type == RECEIVE_CITY_INCOME) goal.targetValueN = Coins((to - from) * income, coinTask);
    if (type == ACCUMULATE_N_COINS) {
        const auto held = static_cast<double>(std::prev(purse_.upper_bound(to))->second);
        const double coins = held + secondsOfIncomeToAdd * income;
        if (coins > mostSecondsOfIncomeToHold * income) return std::nullopt;
        goal.targetValueN = Coins(coins, coinTask);
    }
    if (type == SELL_RESOURCE_N_TIMES_TO_CITY) {
        std::vector<std::pair<Amount, std::string>> goods;
        for (auto& [name, times] : sales_) goods.emplace_back(Sales(name, from, to), name);
        std::erase_if(goods, [](auto& sold) { return sold.first <= leastSales; });
        if (goods.empty()) return std::nullopt;
        std::tie(goal.targetValueN, goal.resourceType) = goods[static_cast<std::size_t>(number) % goods.size()];
    }
    return goal;
}

// Where the player saves up for long, goals that need no new land keep him company, never two of a kind at a time.
void GoalWorkshop::FillGaps(std::vector<Milestone>& milestones) const {
    constexpr std::array kinds{RECEIVE_CITY_INCOME, COLLECT_N_MAP_COINS, SELL_RESOURCE_N_TIMES_TO_CITY,
                               ACCUMULATE_N_COINS};
    constexpr std::size_t mostInAGap = 3;
    const double mostSeconds = std::max(mostSecondsBetweenGoals, now_ / goalsInGaps);
    std::vector<Milestone> filled;
    double last = 0;
    for (std::size_t turn = 0; auto& next : milestones) {
        const double gap = next.second - last;
        const auto count = std::min(static_cast<std::size_t>(gap / mostSeconds), mostInAGap);
        const double step = gap / static_cast<double>(count + 1);
        for (std::size_t i = 0; i < count; ++i, last += step) {
            std::optional<GoalInfo> goal;
            while (!goal) {
                goal = Pastime(kinds[turn % kinds.size()], static_cast<int>(turn / kinds.size()), last, last + step);
                ++turn;
            }
            filled.push_back(At(last + step, *goal));
        }
        last = filled.emplace_back(next).second;
    }
    milestones = std::move(filled);
}

// A newcomer is asked to raise the item that his first chest brings enough cards for.
void GoalWorkshop::AskForFirstItem(std::vector<Milestone>& milestones) const {
    TemporaryFolder data;
    LevelWithoutWindow level(level_.Get<LevelData>().name, Files(data.Path()));
    level.Get<RewardService>().Grant({{IdOf(ChestKind::Common), 1}}, {});
    auto& inventory = level.Get<InventoryFeature>();
    auto* item = From(inventory.Items()).FirstOrDefault([&](auto& one) {
        return inventory.Upgrades().IsItemCanBeUpgraded(one);
    });
    if (!item) throw std::runtime_error("No item can be raised with the first chest");
    // Played in order, it takes the place of the goal with the chest.
    const auto place = milestones.begin() + firstChest + GoalService::MAX_ACTIVE_GOAL_COUNT - 1;
    auto milestone = *place;
    milestone.goal = Ask(UPGRADE_INVENTORY_ITEM_TO_N_LEVEL, 1);
    milestone.goal.inventoryItemType = Readable(item->Key());
    milestones.insert(place, milestone);
}

GoalReward GoalWorkshop::RewardFor(const Milestone& milestone, int number, int goals) const {
    auto& type = milestone.goal.type;
    const int untilNextChest = std::max(goalsPerChest, goals / mostChests + 1);
    if (number >= firstChest && (number - firstChest) % untilNextChest == 0) return {.isChest = true};
    if (type == OPEN_ALL_HEXEX_IN_SECTOR || type == OPEN_ALL_HEXES || type == SEND_N_RESOURCES_TO_ROCKET)
        return {.amount = 5, .currency = "currency_crystals"};
    if (number > firstChest && (type == COMPLETE_N_QUESTS || type == UPGRADE_ALL_BUILDINGS_IN_N_SECTOR_TO_M_LEVEL))
        return {.amount = 10, .currency = "currency_stars"};
    const float coinReward = level_.Get<PriceIncrementDataLayer>().GetGoalCoinReward();
    return {.amount = Coins(secondsOfIncomeForAGoal * milestone.incomePerSecond, coinReward),
            .currency = "currency_coins"};
}

std::vector<int> GoalWorkshop::FindGoalsByTrain(const std::vector<Milestone>& milestones) const {
    std::vector<int> ids;
    if (level_.Get<Buildings>().Level().railroadData.empty()) return ids;
    const Roads roads(level_.Get<LevelData>().name, Roads::Trains::StandStill);
    for (auto& [goal, second, income] : milestones)
        if (!roads.CanReach(goal)) ids.push_back(goal.id);
    return ids;
}

std::string GoalWorkshop::Plan() const {
    auto milestones = Choose();
    if (warehouseServed_) milestones.push_back(At(*warehouseServed_ + 1, Ask(SEND_TO_WAREHOUSE, 10)));
    std::ranges::stable_sort(milestones, {}, &Milestone::second);
    milestones.push_back(At(milestones.back().second, Ask(OPEN_ALL_HEXES)));
    FillGaps(milestones);
    const int place = level_.Get<LevelProgress>().totalIndex;
    if (place == 0) AskForFirstItem(milestones);
    for (auto goal : level_.Get<GoalInfoProvider>().CurrentLevelRocketGoals())
        milestones.push_back(At(now_, std::move(goal)));

    for (int number = 0; auto& milestone : milestones) {
        milestone.goal.id = ++number;
        milestone.goal.reward = RewardFor(milestone, number, static_cast<int>(milestones.size()));
    }
    return Write(milestones, FindGoalsByTrain(milestones), place % 2 == 0);
}

}  // namespace mapwright
