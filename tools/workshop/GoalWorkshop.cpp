#include "workshop/GoalWorkshop.h"

#include <set>

#include "debug/AutoPlayer.h"
#include "engine/base/Random.h"
#include "engine/data/TemporaryFolder.h"
#include "features/goals/GoalService.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/core/resources/KnownResources.h"
#include "services/query/Query.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "workshop/LevelWorkshop.h"
#include "world/connections/ConnectionBlocker.h"
#include "world/levels/GoalInfoProvider.h"
#include "world/levels/MainLevelRepository.h"

namespace mapwright {
namespace {

using namespace GoalStrategy;

constexpr double leastSecondsBetweenGoals = 20;  // but for those that the level's story needs
constexpr double mostSecondsBetweenGoals = 70;
constexpr double secondsOfIncomeForAGoal = 6, secondsOfIncomeToHold = 25;
constexpr Amount leastCoins = 15, mapCoinsForAGoal = 3;
constexpr int firstChest = 4, goalsPerChest = 9;

struct Milestone {
    GoalInfo goal;
    double second = 0;
    double incomePerSecond = 0;
};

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
            auto upgradeAll = Ask(UPGRADE_ALL_BUILDINGS_IN_N_SECTOR_TO_M_LEVEL, sector);
            upgradeAll.targetValueM = 2;
            Add(upgradeAll);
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
        const auto item = level_.Get<InventoryFeature>().FindItemOfProduct(product);
        for (int level = 2; item && level <= item->maxBuildingLevel; ++level)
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

struct Trial {
    std::vector<Milestone> reached;
    std::map<double, double> incomes;       // the best so far, a second, by the time
    std::optional<double> warehouseServed;  // from then on a producer can send to one

    Milestone At(double second, GoalInfo goal) const {
        return {std::move(goal), second, std::prev(incomes.upper_bound(second))->second};
    }
};

bool CanSendToWarehouse(LevelWithoutWindow& level) {
    auto& buildings = level.Get<Buildings>();
    for (auto& to : buildings.All())
        for (auto& from : buildings.All())
            if (to.Type() == BuildingTypes::Warehouse && to.open && from.open && from.generator &&
                !IsConnectionIntersected(level.GetMap(), buildings, from, to))
                return true;
    return false;
}

// The proposals only watch: the player doesn't know of them.
Trial Play(LevelWithoutWindow& level) {
    Trial trial{.incomes = {{0, 0}}};
    auto& now = level.Get<Buildings>().now;
    GoalChainRecord record;
    GoalChain watchers({.completion = GoalChainPolicy::Completion::Latched}, record, level.Get<GoalChain::Services>());
    watchers.Restart(Proposals(level).goals);
    auto completed = watchers.GoalCompleted.Connect([&](auto& goal) { trial.reached.push_back({goal.Info(), now}); });
    // Each quest counts once: one that comes again after more hexes never does for who collects it late.
    std::set<const Quest*> quests;
    auto collected = level.Get<MapQuestsFeature>().OnMapQuestDeactivate.Connect([&](const Quest& quest) {
        if (quests.insert(&quest).second) trial.reached.push_back({Ask(COMPLETE_N_QUESTS, std::ssize(quests)), now});
    });
    AutoPlayer(level.Scene(), [&](double seconds) {
        level.Play(seconds);
        watchers.Tick();
        const double income = static_cast<double>(level.Get<GpmService>().Gpm()) / 60;
        trial.incomes.emplace(now, std::max(income, trial.incomes.rbegin()->second));
        if (!trial.warehouseServed && CanSendToWarehouse(level)) trial.warehouseServed = now;
    }).Play(3 * 60 * 60);
    for (auto& milestone : trial.reached) milestone = trial.At(milestone.second, milestone.goal);
    return trial;
}

Amount Coins(double amount, float increment) { return std::max(leastCoins, RoundedCoins(amount / increment)); }

// New land, new buildings and their goods tell the level's story; of the rest there is only so much as time leaves
// room for. The first line to the city stands for all others that end there.
std::vector<Milestone> Choose(const std::vector<Milestone>& reached) {
    std::vector<Milestone> chosen;
    double last = 0;
    bool hasLineToCity = false;
    int sales = 0;
    for (auto milestone : reached) {
        auto& goal = milestone.goal;
        if (goal.type == CONNECT_BUILDINGS && goal.buildingMType == "city" && std::exchange(hasLineToCity, true))
            continue;
        if (goal.type == SELL_RESOURCE_N_TIMES_TO_CITY) goal.targetValueN = std::min(5 * ++sales, 20);
        const bool isOptional = goal.type == LEVEL_UP_BUILDING || goal.type == BUY_SOFT_UPGRADE_N_TIMES;
        if (isOptional && milestone.second - last < leastSecondsBetweenGoals) continue;
        last = milestone.second;
        chosen.push_back(std::move(milestone));
    }
    return chosen;
}

// Where the player saves up for long, goals about coins keep him company, never two of a kind at a time.
void FillGaps(std::vector<Milestone>& milestones, const Trial& trial, float coinTask) {
    constexpr std::array kinds{RECEIVE_CITY_INCOME, COLLECT_N_MAP_COINS, ACCUMULATE_N_COINS};
    std::vector<Milestone> filled;
    double last = 0;
    for (std::size_t turn = 0; auto& next : milestones) {
        const double gap = next.second - last;
        const auto count = std::min(static_cast<std::size_t>(gap / mostSecondsBetweenGoals), kinds.size());
        const double step = gap / static_cast<double>(count + 1);
        for (std::size_t i = 0; i < count; ++i) {
            auto& filler =
                filled.emplace_back(trial.At(last += step, Ask(kinds[turn++ % kinds.size()], mapCoinsForAGoal)));
            const double seconds = filler.goal.type == ACCUMULATE_N_COINS ? secondsOfIncomeToHold : step;
            if (filler.goal.type != COLLECT_N_MAP_COINS)
                filler.goal.targetValueN = Coins(seconds * filler.incomePerSecond, coinTask);
        }
        last = filled.emplace_back(next).second;
    }
    milestones = std::move(filled);
}

// A newcomer is asked to raise the item that his first chest brings enough cards for.
void AskForFirstItem(std::vector<Milestone>& milestones, const std::string& levelName) {
    TemporaryFolder data;
    LevelWithoutWindow level(levelName, Files(data.Path()));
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

GoalReward RewardFor(const Milestone& milestone, int number, float coinReward) {
    auto& type = milestone.goal.type;
    if (number >= firstChest && (number - firstChest) % goalsPerChest == 0) return {.isChest = true};
    if (type == OPEN_ALL_HEXEX_IN_SECTOR || type == OPEN_ALL_HEXES || type == SEND_N_RESOURCES_TO_ROCKET)
        return {.amount = 5, .currency = "currency_crystals"};
    if (number > firstChest && (type == COMPLETE_N_QUESTS || type == UPGRADE_ALL_BUILDINGS_IN_N_SECTOR_TO_M_LEVEL))
        return {.amount = 10, .currency = "currency_stars"};
    return {.amount = Coins(secondsOfIncomeForAGoal * milestone.incomePerSecond, coinReward),
            .currency = "currency_coins"};
}

// Without what is 0 or false.
Json Tidy(const Json& tree) {
    if (!tree.IsObject()) return tree;
    Json::Members members;
    for (auto& [name, value] : tree.GetMembers())
        if (value != Json(0) && value != Json(false)) members.emplace_back(name, Tidy(value));
    return Json::Object(std::move(members));
}

std::string Write(const std::vector<Milestone>& milestones, bool isEpicChest) {
    std::vector<std::string> lines;
    for (auto& milestone : milestones) lines.push_back(Tidy(*Json::Parse(WriteJson(milestone.goal))).Write());
    return fmt::format("{{\"isEpicChest\": {}, \"goalInfos\": [\n{}\n]}}", isEpicChest, fmt::join(lines, ",\n"));
}

std::vector<GoalInfo> RocketGoals(const std::string& levelName) {
    TemporaryFolder data;
    LevelWithoutWindow level(levelName, Files(data.Path()));
    std::vector<GoalInfo> goals;
    for (auto goal : level.Get<GoalInfoProvider>().CurrentLevelRocketGoals()) {
        goal.reward = {};
        goals.push_back(goal);
    }
    return goals;
}

}  // namespace

std::string PlanGoals(const std::string& levelName) {
    const auto rocketGoals = RocketGoals(levelName);
    TemporaryFolder data;
    const Files files(data.Path());
    const auto settings = GameSettings::Load(files);
    auto config = KwoWrapperGameConfig::Load(files);
    config.levelGoalsJson = fmt::format("{{\"{}\": {}}}", levelName, WriteJson(LevelGoalInfo{rocketGoals}));
    Random::Seed(1);
    LevelWithoutWindow level(levelName, files, settings, config);
    auto& increments = level.Get<PriceIncrementDataLayer>();
    const auto trial = Play(level);

    auto milestones = Choose(trial.reached);
    if (trial.warehouseServed) milestones.push_back(trial.At(*trial.warehouseServed + 1, Ask(SEND_TO_WAREHOUSE, 10)));
    std::ranges::stable_sort(milestones, {}, &Milestone::second);
    const double end = level.Get<Buildings>().now;
    milestones.push_back(trial.At(milestones.back().second, Ask(OPEN_ALL_HEXES)));
    FillGaps(milestones, trial, increments.GetGoalCollectCoinTask());
    const int place = PlaceInChain(levelName, settings.levels, config);
    if (place == 0) AskForFirstItem(milestones, levelName);
    for (auto& goal : rocketGoals) milestones.push_back(trial.At(end, goal));

    for (int number = 0; auto& milestone : milestones) {
        milestone.goal.id = ++number;
        milestone.goal.reward = RewardFor(milestone, number, increments.GetGoalCoinReward());
    }
    return Write(milestones, place % 2 == 0);
}

}  // namespace mapwright
