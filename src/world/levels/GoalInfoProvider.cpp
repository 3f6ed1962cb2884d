#include "world/levels/GoalInfoProvider.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "services/core/catalogues/LevelsSettings.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/wrapper/ReadTunedOrShipped.h"
#include "world/economy/PriceIncrementDataLayer.h"

namespace mapwright {

namespace {

constexpr std::string_view reader = "GoalInfoProvider";

bool IsBlank(std::string_view text) { return text.find_first_not_of(" \t\r\n") == text.npos; }
bool IsForRocket(const GoalInfo& goal) { return goal.type == GoalStrategy::SEND_N_RESOURCES_TO_ROCKET; }

// Without goals, the rocket could be launched at once. A single reward that can't be paid isn't worth another list, in
// which the player would finish other goals under the same ids.
std::string FindMistake(const LevelGoalInfo& list, const Json&) {
    const auto hasType = [](auto& goal) { return !goal.type.empty(); };
    const auto needsNoAmount = [](auto& goal) { return goal.reward.isChest || goal.reward == GoalReward(); };
    const auto isPaid = [](auto& goal) { return !goal.reward.isChest && goal.reward.IsPayable(); };
    const bool isWhole =
        !list.goalInfos.empty() && std::ranges::all_of(list.goalInfos, hasType) &&
        (std::ranges::all_of(list.goalInfos, needsNoAmount) || std::ranges::any_of(list.goalInfos, isPaid));
    return isWhole ? "" : "there are no \"goalInfos\", one has no \"type\", or no reward can be paid";
}

std::optional<LevelGoalInfo> LoadGoals(const Files& files, std::string_view levelName) {
    const auto address = Constants::Path::MainGoalsRelativePath(levelName);
    const auto text = files.TryRead(address).value_or("");
    std::string error = "it is missing or empty";
    auto list = IsBlank(text) ? std::nullopt : ReadLoggingSlips<LevelGoalInfo>(text, address, reader, error);
    if (!list) Log::Error(reader, "LevelGoalInfo not find {}: {}", address, error);
    return list;
}

}  // namespace

GoalInfoProvider::GoalInfoProvider(const LevelData& level, const KwoWrapperGameConfig& config, const Files& files,
                                   const PriceIncrementDataLayer& increments)
    : increments_(increments),
      caps_(ReadTunedOrShipped<LevelGoalRewardSettingsConfig>(config, files, "levelGoalsRewardSettingsJson",
                                                              [](auto&) { return true; })) {
    auto list =
        TryReadLevelEntry<LevelGoalInfo>(config.levelGoalsJson, level.name, "levelGoalsJson", reader, FindMistake);
    if (!list) list = LoadGoals(files, level.name);
    if (!list) return;
    isLoaded_ = true;
    list_ = *std::move(list);
    const auto isLeftOut = [&](const GoalInfo& goal) {
        return config.isRailroadFeatureEnabled != 1 && std::ranges::count(list_.goalsByTrain, goal.id) > 0;
    };
    for (auto& goal : list_.goalInfos)
        if (IsForRocket(goal)) isRocketGoalListed_.push_back(!isLeftOut(goal));
    std::erase_if(list_.goalInfos, isLeftOut);
    std::ranges::stable_partition(list_.goalInfos, std::not_fn(IsForRocket));
}

std::span<const GoalInfo> GoalInfoProvider::CurrentLevelRocketGoals() const {
    return {std::ranges::find_if(list_.goalInfos, IsForRocket), list_.goalInfos.end()};
}

std::vector<PriceAward> GoalInfoProvider::RocketTasks() const {
    std::vector<PriceAward> tasks;
    for (auto& goal : CurrentLevelRocketGoals()) tasks.push_back({goal.ResourceTypeGuid(), goal.targetValueN});
    return tasks;
}

int GoalInfoProvider::ToListedRocketTask(int saved) const {
    const auto passed = std::clamp<std::ptrdiff_t>(saved, 0, std::ssize(isRocketGoalListed_));
    return static_cast<int>(std::count(isRocketGoalListed_.begin(), isRocketGoalListed_.begin() + passed, true));
}

int GoalInfoProvider::ToSavedRocketTask(int listed, int savedBefore) const {
    int saved = std::max(savedBefore, 0);
    for (int passed = ToListedRocketTask(saved); passed < listed && saved < std::ssize(isRocketGoalListed_) &&
                                                 isRocketGoalListed_[static_cast<std::size_t>(saved)];
         ++passed)
        ++saved;
    return saved;
}

std::vector<GoalInfo> GoalInfoProvider::ScaledGoals() const {
    auto goals = list_.goalInfos;
    for (auto& goal : goals) {
        goal.goalCustomInfo.reset();  // the goals of a level have no stages
        ClampGoalReward(goal.reward);
        AddPriceIncrement(goal, increments_.GetGoalCoinReward(), increments_.GetGoalCollectCoinTask());
    }
    return goals;
}

void GoalInfoProvider::ClampGoalReward(GoalReward& reward) const {
    using namespace Constants::UserResource;
    for (auto [currency, cap] : {std::pair{COIN, caps_.maxCoinAmount}, std::pair{CRYSTAL, caps_.maxCrystalAmount},
                                 std::pair{STAR, caps_.maxStarAmount}})
        if (cap != 0 && reward.ResourceGuid() == currency)
            reward.amount = Truncate(std::min(static_cast<float>(cap), static_cast<float>(reward.amount)));
}

}  // namespace mapwright
