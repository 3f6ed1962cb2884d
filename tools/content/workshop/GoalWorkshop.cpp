#include "content/workshop/GoalWorkshop.h"

#include <fmt/ranges.h>

#include <set>

#include "content/workshop/PriceWorkshop.h"
#include "content/workshop/Roads.h"
#include "engine/data/TemporaryFolder.h"
#include "features/goals/GoalService.h"
#include "features/level_features/map_coins/MapCoinsFeature.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/core/resources/KnownResources.h"
#include "services/query/Query.h"
#include "world/connections/ConnectionBlocker.h"
#include "world/levels/GoalInfoProvider.h"

namespace mapwright {
namespace {

using namespace GoalStrategy;

constexpr double leastSecondsBetweenGoals = 20;
constexpr double mostSecondsBetweenGoals = 70;
constexpr double fewestMoments = 42, minutesPerFurtherMoment = 5;  // how many goals a level has time for
constexpr std::size_t fewestGoals = 32, goalsToSpare = 6;
constexpr double hexesForAGoal = 1;  // a player who claims later than the workshop's still gets most of a hex
constexpr double hexesForALateGoal = 0.85;
constexpr double secondsOfSales = 90, secondsOfSalesAtFirst = 60, secondsOfAPastime = 15;
constexpr double longestGrowth = 20 * 60;  // of a city by one level, to be worth a goal
constexpr Amount leastCoins = 5, leastSales = 10, mostSales = 60, fewestMapCoins = 1, mostMapCoins = 3;
constexpr double secondsForTheRocket = 180, secondsForTheFirstRocket = 150;  // to make all that it asks for
constexpr Amount leastForTheRocket = 5, mostForTheRocket = 60;
constexpr int firstChest = 4, goalsPerChest = 7, mostChests = 12;

// The first of these teaches newcomers about cards; the others end a level.
constexpr std::array lastingKinds{UPGRADE_INVENTORY_ITEM_TO_N_LEVEL, OPEN_ALL_HEXES, BUY_ALL_SOFT_UPGRADES};

using Milestone = GoalWorkshop::Milestone;

std::string Readable(const auto& id) { return std::string(IdToGuidConverter::GetId(ResourceId(id.Text()))); }

GoalInfo Ask(std::string_view type, Amount n = 0) { return {.type = std::string(type), .targetValueN = n}; }

GoalInfo BuildingGoal(std::string_view type, const Building& building, Amount n) {
    auto goal = Ask(type, n);
    goal.buildingNType = Readable(building.data->guid);
    return goal;
}

// Proposes only goals that are still possible however late they appear, and no building level that needs a card.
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
        for (Amount count : {2, 5, 9, 14, 18}) Add(Ask(BUY_SOFT_UPGRADE_N_TIMES, count));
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

// Always less than half as much again.
Amount FewMoreSales(Amount sales) { return sales + (sales < 15 ? 2 : 5); }
Amount FewMoreCoins(Amount coins) {
    return std::max(coins + leastCoins, RoundedCoins(1.15 * static_cast<double>(coins)));
}

// Leaves out members that are 0 or false.
Json Tidy(const Json& tree) {
    if (!tree.IsObject()) return tree;
    Json::Members members;
    for (auto& [name, value] : tree.GetMembers())
        if (value != Json(0) && value != Json(false)) members.emplace_back(name, Tidy(value));
    return Json::Object(std::move(members));
}

const GoalReward starsForAGoal{.amount = 10, .currency = "currency_stars"};

bool IsForRocket(const GoalInfo& goal) { return goal.type == SEND_N_RESOURCES_TO_ROCKET; }
bool PaysCoins(const GoalInfo& goal) { return goal.reward.currency == "currency_coins"; }

// How much one task of the rocket asks for: what arrives in its part of the time, at the speed of the last play.
Amount AmountForRocket(Amount amount, const GoalWatch::Delivery& seen, std::size_t tasks, bool isFirst) {
    const double seconds = (isFirst ? secondsForTheFirstRocket : secondsForTheRocket) / static_cast<double>(tasks);
    const double perSecond = static_cast<double>(amount - 1) / std::max(seen.last - seen.first, 1.0);
    return std::clamp(static_cast<Amount>(std::round(perSecond * seconds / 5)) * 5, leastForTheRocket,
                      mostForTheRocket);
}

using Goals = std::vector<GoalInfo>;

Goals::iterator LastBeforeRocket(Goals& goals) {
    auto last = std::ranges::find_if(goals, IsForRocket) - 1;
    constexpr std::array kept{UPGRADE_INVENTORY_ITEM_TO_N_LEVEL, OPEN_ALL_HEXES, OPEN_ALL_HEXEX_IN_SECTOR,
                              BUY_ALL_SOFT_UPGRADES};
    while (std::ranges::count(kept, last->type) > 0) --last;
    return last;
}

// If the goal had a chest, the next one that pays coins gets it.
void Drop(Goals::iterator goal, LevelGoalInfo& list) {
    std::erase(list.goalsByTrain, goal->id);
    const bool isChest = goal->reward.isChest;
    const auto next = std::find_if(list.goalInfos.erase(goal), list.goalInfos.end(), PaysCoins);
    if (isChest && next != list.goalInfos.end()) next->reward = {.isChest = true};
}

Amount WorthOfGoal(double nextHex, const PriceIncrementDataLayer& increments, double hexes = hexesForAGoal) {
    return Coins(hexes * nextHex, increments.GetGoalCoinReward());
}

void NumberAnew(LevelGoalInfo& list) {
    std::map<int, int> numbers;
    for (auto& goal : list.goalInfos) {
        const int number = static_cast<int>(numbers.size()) + 1;
        numbers[goal.id] = number;
        goal.id = number;
    }
    for (auto& id : list.goalsByTrain) id = numbers.at(id);
}

}  // namespace

GoalWorkshop::GoalWorkshop(LevelWithoutWindow& level, int hexesBeforeGoals)
    : level_(level),
      hexesBeforeGoals_(hexesBeforeGoals),
      now_(level.Get<Buildings>().now),
      proposals_({.completion = GoalChainPolicy::Completion::Latched}, record_, level.Get<GoalChain::Services>()) {
    proposals_.Restart(Proposals(level).goals);
    listeners_.Add(proposals_.GoalCompleted.Connect([this](auto& goal) { reached_.push_back({goal.Info(), now_}); }));
    // Each quest counts once. It returns after more hexes are opened, so perhaps never for players who collect it late.
    auto& quests = level.Get<MapQuestsFeature>();
    for (auto& quest : quests.Quests()) camps_.emplace(&quest, 0);
    listeners_.Add(quests.OnMapQuestActivate.Connect([this](const Quest& quest) { camps_.emplace(&quest, now_); }));
    listeners_.Add(quests.OnMapQuestDeactivate.Connect([this](const Quest& quest) {
        if (!quests_.insert(&quest).second) return;
        // The goal comes halfway through the quest, so that the player sees the camp but hasn't served it yet. The
        // first chest doesn't wait for any quest.
        const double afterFirstChest = reached_.size() > firstChest + 1 ? reached_[firstChest + 1].second : now_;
        reached_.push_back({Ask(COMPLETE_N_QUESTS), std::max((camps_[&quest] + now_) / 2, afterFirstChest)});
    }));
    listeners_.Add(level.GetMap().Opened.Connect([this] { lastHex_ = now_; }));
    listeners_.Add(level.Get<MapCoinsFeature>().Collected.Connect([this] { mapCoins_.push_back(now_); }));
    for (auto& city : level.Get<Cities>().All())
        for (auto* storage : city.building->storages)
            if (storage != city.exchangeStorage)
                listeners_.Add(storage->AddedOrRemoved.Connect(
                    [this, &sales = sales_[Readable(storage->Resource())]] { sales.push_back(now_); }));
}

void GoalWorkshop::Watch() {
    proposals_.Tick();
    if (!goalsSeen_ && level_.GetMap().OpenCount() > hexesBeforeGoals_) goalsSeen_ = now_;
    const double income = static_cast<double>(level_.Get<GpmService>().Gpm()) / 60;
    incomes_.emplace(now_, std::max(income, incomes_.rbegin()->second));
    hexes_.emplace(now_, PriceOfNextHex(level_));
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
    return {std::move(goal), second, std::prev(incomes_.upper_bound(second))->second,
            std::prev(hexes_.upper_bound(second))->second};
}

// Picks goals that were reached some time apart, so that none is done before it appears. New regions tell the level's
// story, so they are always picked, and so are the first goals, which are there from the start. The first line to the
// city stands for all others that end there.
std::vector<Milestone> GoalWorkshop::Choose(double secondsPerMoment) const {
    std::vector<Milestone> chosen;
    double last = 0, lastGrowth = 0;
    std::size_t nextForUpgrades = 0;
    bool hasLineToCity = false;
    Amount sales = 0, quests = 0;
    auto reached = reached_;
    std::ranges::stable_sort(reached, {}, &Milestone::second);
    for (auto& [info, second, income, hex] : reached) {
        auto milestone = At(second, info);
        auto& goal = milestone.goal;
        if (goal.type == COMPLETE_N_QUESTS) goal.targetValueN = ++quests;
        if (goal.type == CONNECT_BUILDINGS && goal.buildingMType == "city" && std::exchange(hasLineToCity, true))
            continue;
        if (goal.type == SELL_RESOURCE_N_TIMES_TO_CITY)
            goal.targetValueN = std::min(5 * ++sales, Sales(goal.resourceType, second, second + SecondsOfSales()));
        if (goal.type == LEVEL_UP_BUILDING && goal.buildingNType == "city" &&
            (second - std::exchange(lastGrowth, second) > longestGrowth || second > lastHex_))
            continue;
        // Newcomers learn about goals from one that they have just completed: their first line.
        if (second < goalsSeen_ && (goal.type != CONNECT_BUILDINGS || !chosen.empty())) continue;
        // The first coins are needed for land until the first chest. Newcomers draw their first lines in lessons, and
        // hear about upgrades later.
        const bool isEarly = chosen.size() < firstChest + GoalService::MAX_ACTIVE_GOAL_COUNT;
        if (goal.type == LEVEL_UP_BUILDING && isEarly) continue;
        if (IsFirstIsland() && ((goal.type == CONNECT_BUILDINGS && isEarly && chosen.size() > 2) ||
                                (goal.type == BUY_SOFT_UPGRADE_N_TIMES && goal.targetValueN < 9)))
            continue;
        // A player who ignores upgrades must always have something else to do.
        if (goal.type == BUY_SOFT_UPGRADE_N_TIMES && chosen.size() < nextForUpgrades) continue;
        if (goal.type != OPEN_ALL_HEXEX_IN_SECTOR) {
            if (chosen.size() >= GoalService::MAX_ACTIVE_GOAL_COUNT && second - last < secondsPerMoment) continue;
            last = second;
        }
        if (goal.type == BUY_SOFT_UPGRADE_N_TIMES) nextForUpgrades = chosen.size() + goalsPerChest;
        chosen.push_back(std::move(milestone));
    }
    return chosen;
}

bool GoalWorkshop::IsFirstIsland() const { return level_.Get<LevelProgress>().finishedLevels == 0; }

// On the first island, players need longer to find their way, and shouldn't have to wait at its end.
double GoalWorkshop::SecondsOfSales() const { return IsFirstIsland() ? secondsOfSalesAtFirst : secondsOfSales; }

// How many of these goods the city got, in multiples of 5 and within the limits for a goal.
Amount GoalWorkshop::Sales(const std::string& goods, double from, double to) const {
    const auto found = sales_.find(goods);
    if (found == sales_.end()) return 0;
    const auto count = std::ranges::count_if(found->second, [&](double time) { return time >= from && time < to; });
    return std::clamp(count / 5 * 5, leastSales, mostSales);
}

// A small goal for the time between two others; none if that time brings too little for this kind.
std::optional<GoalInfo> GoalWorkshop::Pastime(std::string_view type, int number, double from, double to) const {
    auto goal = Ask(type);
    const double income = At(to, {}).incomePerSecond;
    const float coinTask = level_.Get<PriceIncrementDataLayer>().GetGoalCollectCoinTask();
    if (type == COLLECT_N_MAP_COINS) {
        const auto count = std::ranges::count_if(mapCoins_, [&](double time) { return time >= from && time < to; });
        goal.targetValueN = std::min<Amount>(count, mostMapCoins);
        if (count < fewestMapCoins) return std::nullopt;
    }
    if (type == RECEIVE_CITY_INCOME) goal.targetValueN = Coins((to - from) * income, coinTask);
    if (type == SELL_RESOURCE_N_TIMES_TO_CITY) {
        std::vector<std::pair<Amount, std::string>> goods;
        for (auto& [name, times] : sales_) goods.emplace_back(Sales(name, from, to), name);
        std::erase_if(goods, [](auto& sold) { return sold.first <= leastSales; });
        if (goods.empty()) return std::nullopt;
        std::tie(goal.targetValueN, goal.resourceType) = goods[static_cast<std::size_t>(number) % goods.size()];
    }
    return goal;
}

// Where the player saves up for long, adds goals that need no new land, of each kind in turn. Once all land is open,
// only things to buy should keep the player on the island.
void GoalWorkshop::FillGaps(std::vector<Milestone>& milestones, double secondsPerMoment) const {
    constexpr std::array kinds{RECEIVE_CITY_INCOME, COLLECT_N_MAP_COINS, SELL_RESOURCE_N_TIMES_TO_CITY};
    constexpr std::size_t mostInAGap = 3;
    const double mostSeconds = std::max(mostSecondsBetweenGoals, 1.6 * secondsPerMoment);
    std::vector<Milestone> filled;
    double last = goalsSeen_.value_or(0);
    for (std::size_t turn = 0; auto& next : milestones) {
        const double gap = std::min(next.second, lastHex_) - last;
        const auto count = std::min(static_cast<std::size_t>(std::max(gap, 0.0) / mostSeconds), mostInAGap);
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

// Asks newcomers to upgrade the item for which the first chest brings enough cards.
void GoalWorkshop::AskForFirstItem(std::vector<Milestone>& milestones) const {
    TemporaryFolder data;
    LevelWithoutWindow level(level_.Get<LevelData>().name, Files(data.Path()));
    level.Get<RewardService>().Grant({{IdOf(ChestKind::Common), 1}}, {});
    auto& inventory = level.Get<InventoryFeature>();
    auto* item = From(inventory.Items()).FirstOrDefault([&](auto& one) {
        return inventory.Upgrades().IsItemCanBeUpgraded(one);
    });
    if (!item) throw std::runtime_error("No item can be raised with the first chest");
    // If goals are claimed in order, this one appears when the one with the chest is claimed.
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
        return starsForAGoal;
    return {.amount = WorthOfGoal(milestone.nextHex, level_.Get<PriceIncrementDataLayer>()),
            .currency = "currency_coins"};
}

std::vector<int> GoalWorkshop::FindGoalsByTrain(const std::vector<GoalInfo>& goals) const {
    std::vector<int> ids;
    if (level_.Get<Buildings>().Level().railroadData.empty()) return ids;
    const Roads roads(level_.Get<LevelData>().name, Roads::Trains::StandStill);
    for (auto& goal : goals)
        if (!roads.CanReach(goal)) ids.push_back(goal.id);
    return ids;
}

std::vector<Milestone> GoalWorkshop::ChooseAll(double secondsPerMoment) const {
    auto milestones = Choose(secondsPerMoment);
    if (warehouseServed_) milestones.push_back(At(*warehouseServed_ + 1, Ask(SEND_TO_WAREHOUSE, 10)));
    std::ranges::stable_sort(milestones, {}, &Milestone::second);
    milestones.push_back(At(milestones.back().second, Ask(OPEN_ALL_HEXES)));
    FillGaps(milestones, secondsPerMoment);
    return milestones;
}

LevelGoalInfo GoalWorkshop::Plan(LastWish last) const {
    double secondsPerMoment =
        std::max(leastSecondsBetweenGoals, now_ / (fewestMoments + now_ / 60 / minutesPerFurtherMoment));
    auto milestones = ChooseAll(secondsPerMoment);
    for (int tries = 10; milestones.size() < fewestGoals + goalsToSpare && tries > 0; --tries)
        milestones = ChooseAll(secondsPerMoment *= 0.8);
    if (IsFirstIsland()) AskForFirstItem(milestones);
    if (last == LastWish::AllUpgrades) {
        std::erase_if(milestones, [](auto& milestone) { return milestone.goal.type == BUY_ALL_SOFT_UPGRADES; });
        milestones.insert(milestones.end() - 1, At(milestones.back().second, Ask(BUY_ALL_SOFT_UPGRADES)));
    }
    for (auto goal : level_.Get<GoalInfoProvider>().CurrentLevelRocketGoals())
        milestones.push_back(At(now_, std::move(goal)));

    LevelGoalInfo goals{.isEpicChest = level_.Get<LevelProgress>().finishedLevels % 2 == 0};
    for (int number = 0; auto& milestone : milestones) {
        milestone.goal.id = ++number;
        milestone.goal.reward = RewardFor(milestone, number, static_cast<int>(milestones.size()));
        goals.goalInfos.push_back(milestone.goal);
    }
    LetSalesGrow(goals.goalInfos);
    goals.goalsByTrain = FindGoalsByTrain(goals.goalInfos);
    return goals;
}

// A goal that the player reached soon afterwards without being asked, or otherwise a pastime that differs from the
// goals beside it.
GoalInfo GoalWorkshop::SomethingToDo(const std::vector<GoalInfo>& goals, int number, double from) const {
    constexpr std::array kinds{OPEN_BUILDING, CONNECT_BUILDINGS, LEVEL_UP_BUILDING};
    for (auto& [goal, second, income, hex] : reached_) {
        if (second < from + leastSecondsBetweenGoals || second > from + 2 * mostSecondsBetweenGoals) continue;
        if (std::ranges::count(kinds, goal.type) == 0) continue;
        if (goal.type == LEVEL_UP_BUILDING && goal.buildingNType == "city") continue;
        const bool isKnown = std::ranges::any_of(goals, [&](const GoalInfo& other) {
            return other.type == goal.type && other.buildingNType == goal.buildingNType &&
                   other.buildingMType == goal.buildingMType && other.targetValueN >= goal.targetValueN;
        });
        if (!isKnown) return goal;
    }
    std::vector<GoalInfo> pastimes;
    pastimes.push_back(Pastime(RECEIVE_CITY_INCOME, 0, from, from + secondsOfAPastime).value());
    if (Pastime(COLLECT_N_MAP_COINS, 0, from, from + SecondsOfSales()))
        pastimes.push_back(Ask(COLLECT_N_MAP_COINS, fewestMapCoins));
    for (auto& [goods, times] : sales_) {
        const auto sold = Sales(goods, from, from + SecondsOfSales());
        if (sold <= leastSales) continue;
        pastimes.push_back(Ask(SELL_RESOURCE_N_TIMES_TO_CITY, std::max(leastSales, sold / 15 * 5)));
        pastimes.back().resourceType = goods;
    }
    std::ranges::rotate(pastimes, pastimes.begin() + number % std::ssize(pastimes));
    const auto place = std::ranges::find(goals, number, &GoalInfo::id) - goals.begin();
    const auto isBeside = [&](const GoalInfo& pastime) {
        for (auto i = std::max<std::ptrdiff_t>(place - 2, 0); i < std::min(place + 3, std::ssize(goals)); ++i) {
            auto& other = goals[static_cast<std::size_t>(i)];
            if (other.type == pastime.type && other.resourceType == pastime.resourceType) return true;
        }
        return false;
    };
    const auto found = std::ranges::find_if_not(pastimes, isBeside);
    return found == pastimes.end() ? pastimes.front() : *found;
}

bool GoalWorkshop::Mend(LevelGoalInfo& list, const GoalWatch& seen) const {
    auto& goals = list.goalInfos;
    const auto wasDoneAtOnce = [&](const GoalInfo& goal) {
        const auto course = seen.Goals().find(goal.id);
        return course != seen.Goals().end() && course->second.WasDoneAtOnce();
    };
    // The first goals on the first island teach what goals are.
    const int lessons = IsFirstIsland() ? firstChest + GoalService::MAX_ACTIVE_GOAL_COUNT : 1;
    const auto isIdle = [&](const GoalInfo& goal) {
        return wasDoneAtOnce(goal) && goal.id > lessons && !IsForRocket(goal) &&
               std::ranges::count(lastingKinds, goal.type) == 0;
    };
    bool wasAmiss = false;
    for (auto& [id, course] : seen.Goals()) {
        auto& reward = std::ranges::find(goals, id, &GoalInfo::id)->reward;
        // Where the price of land leaps, no amount of coins suits both early and late claims.
        if (course.WasRich())
            reward = starsForAGoal;
        else if (course.WasPoor())
            reward.amount = WorthOfGoal(course.nextHex, level_.Get<PriceIncrementDataLayer>(), hexesForALateGoal);
        else
            continue;
        wasAmiss = true;
    }
    // If even the rocket had its goods before they were asked for, the list is too long.
    if (goals.size() > fewestGoals && wasDoneAtOnce(goals.back())) {
        const auto idle = std::ranges::find_if(goals, isIdle);
        Drop(idle == goals.end() ? LastBeforeRocket(goals) : idle, list);
        wasAmiss = true;
    } else {
        for (auto& goal : goals) {
            if (!isIdle(goal)) continue;
            auto other = SomethingToDo(goals, goal.id, seen.Goals().at(goal.id).started);
            other.id = goal.id, other.reward = goal.reward;
            goal = std::move(other);
            wasAmiss = true;
        }
    }
    wasAmiss |= LetSalesGrow(goals);
    list.goalsByTrain = FindGoalsByTrain(goals);
    return wasAmiss;
}

bool LetSalesGrow(std::vector<GoalInfo>& goals) {
    bool hasChanged = false;
    std::map<std::string, Amount> lastOf;  // by goods; coins have no name
    for (auto& goal : goals) {
        const bool asksForCoins = goal.type == RECEIVE_CITY_INCOME;
        if (!asksForCoins && goal.type != SELL_RESOURCE_N_TIMES_TO_CITY) continue;
        auto& last = lastOf[goal.resourceType];
        if (goal.targetValueN <= last) {
            goal.targetValueN = asksForCoins ? FewMoreCoins(last) : FewMoreSales(last);
            hasChanged = true;
        }
        last = goal.targetValueN;
    }
    return hasChanged;
}

std::string WriteGoals(const LevelGoalInfo& goals) {
    std::vector<std::string> lines;
    for (auto& goal : goals.goalInfos) lines.push_back(Tidy(*Json::Parse(WriteJson(goal))).Write());
    const auto trains =
        goals.goalsByTrain.empty() ? "" : fmt::format("\"goalsByTrain\": [{}], ", fmt::join(goals.goalsByTrain, ", "));
    return fmt::format("{{\"isEpicChest\": {}, {}\"goalInfos\": [\n{}\n]}}", goals.isEpicChest, trains,
                       fmt::join(lines, ",\n"));
}

Connection PayWorthOfGoals(LevelWithoutWindow& level) {
    return level.Get<GoalService>().Chain().RewardTaken.Connect([&level](const GoalItem& goal) {
        if (!PaysCoins(goal.Info())) return;
        auto& increments = level.Get<PriceIncrementDataLayer>();
        const auto worth = static_cast<float>(WorthOfGoal(PriceOfNextHex(level), increments));
        auto& purse = level.Get<WalletService>().Coin();
        purse.Remove(std::min(goal.GetGoalReward().amount, purse.Count()));
        purse.Add(Truncate(worth * increments.GetGoalCoinReward()));
    });
}

void SetRewards(LevelGoalInfo& list, const GoalWatch& seen, const PriceIncrementDataLayer& increments) {
    for (auto& goal : list.goalInfos)
        if (const auto known = seen.Goals().find(goal.id); known != seen.Goals().end() && PaysCoins(goal))
            goal.reward.amount = WorthOfGoal(known->second.nextHex, increments);
}

// A goal that was already done leaves the list, or asks for some income if the list would get too short. If it is one
// for the rocket, an earlier goal leaves instead, so that the rocket's appear earlier.
void Improve(LevelGoalInfo& list, const GoalWatch& seen, const PriceIncrementDataLayer& increments) {
    auto& goals = list.goalInfos;
    for (auto& [id, course] : seen.Goals()) {
        const auto goal = std::ranges::find(goals, id, &GoalInfo::id);
        if (goal == goals.end() || !course.WasDoneAtOnce() || goal->type == OPEN_ALL_HEXES) continue;
        // These teach newcomers about goals and cards.
        if (goal == goals.begin() || goal->type == UPGRADE_INVENTORY_ITEM_TO_N_LEVEL) continue;
        if (goals.size() > fewestGoals) {
            Drop(IsForRocket(*goal) ? LastBeforeRocket(goals) : goal, list);
        } else if (!IsForRocket(*goal)) {
            std::erase(list.goalsByTrain, goal->id);
            const auto income =
                Coins(mostSecondsBetweenGoals * course.incomePerSecond, increments.GetGoalCollectCoinTask());
            *goal = {
                .id = id, .type = std::string(RECEIVE_CITY_INCOME), .reward = goal->reward, .targetValueN = income};
        }
    }
    const auto tasks = static_cast<std::size_t>(std::ranges::count_if(goals, IsForRocket));
    for (std::size_t task = 0; auto& goal : goals)
        if (IsForRocket(goal))
            goal.targetValueN =
                AmountForRocket(goal.targetValueN, seen.Deliveries()[task++], tasks, seen.IsFirstIsland());
    LetSalesGrow(goals);
    NumberAnew(list);
}

}  // namespace mapwright
