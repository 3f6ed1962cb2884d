#include "features/events/battle_pass/BattlePassConfig.h"

#include <algorithm>

#include "features/events/EventSchedule.h"
#include "features/events/ForgottenRewards.h"
#include "features/events/battle_pass/BattlePassConstants.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {
namespace {

bool FillsAllLanes(const std::vector<std::vector<RewardData>>& lanes) {
    return std::ranges::equal(lanes, battlePassLanes,
                              [](auto& rewards, const LaneInfo& lane) { return std::ssize(rewards) == lane.columns; });
}

bool HasRewards(const std::vector<std::vector<RewardData>>& lanes) {
    return std::ranges::any_of(lanes, [](auto& lane) { return std::ranges::any_of(lane, IsBelievableReward); });
}

}  // namespace

void BattlePassCycledRewardConfig::Fields(RecordFields& field) {
    field("neededProgress", neededProgress, countable);
    field("rewards", rewards);
}

void BattlePassRewardConfig::Fields(RecordFields& field) {
    field("boostDuration", boostDuration, eventSeconds);
    field("boostParams", boostParams);
    field("cycledReward", cycledReward);
    field("stageRewards", stageRewards, MapForm::Object);
}

// Unusable rewards of a stage are cleared, not removed, since claims are saved by a reward's place.
void BattlePassRewardConfig::Sift(const Sieve& sieve) {
    for (auto& [threshold, lanes] : stageRewards)
        for (auto& lane : lanes)
            for (auto& reward : lane) sieve.Clear("stageRewards", reward, IsBelievableReward);
    sieve.Keep("cycledReward", cycledReward.rewards, IsBelievableReward);
}

bool BattlePassRewardConfig::IsUsable() const {
    constexpr int largestMultiplier = 1000;
    if (stageRewards.empty() || stageRewards.size() > PassClaims::mostStages || stageRewards.front().first != 0)
        return false;
    return std::ranges::is_sorted(stageRewards, {}, [](auto& stage) { return stage.first; }) &&
           std::ranges::all_of(stageRewards, [](auto& stage) { return FillsAllLanes(stage.second); }) &&
           std::ranges::any_of(stageRewards, [](auto& stage) { return HasRewards(stage.second); }) &&
           cycledReward.neededProgress > 0 && !boostParams.empty() && boostParams.front() >= 1 &&
           boostParams.front() <= largestMultiplier;
}

void BattlePassConfig::Fields(RecordFields& field) {
    Json toldBySchedule;
    for (auto* name : {"idlePhaseDuration", "activePhaseDuration", "startSector"}) field(name, toldBySchedule);
    field("canBuyLanesSeparately", canBuyLanesSeparately);
    field("rewards", rewards, MapForm::Object);
}

void BattlePassConfig::Sift(const Sieve& sieve) {
    for (auto& [variant, table] : rewards) table.Sift(sieve);
}

bool BattlePassConfig::IsUsable() const {
    const auto variant = rewards.find(BattlePassConstants::COIN_PASS);
    return variant != rewards.end() && variant->second.IsUsable();
}

BattlePassConfigProvider::BattlePassConfigProvider(const KwoWrapperGameConfig& config, const Files& files) {
    const auto document =
        ReadTunedOrShipped<BattlePassConfig>(config, files, "battlePassConfigJson", &BattlePassConfig::IsUsable);
    canBuyLanesSeparately_ = document.canBuyLanesSeparately;
    rewardConfig_ = document.rewards.find(BattlePassConstants::COIN_PASS)->second;
    std::vector<RewardData> rewards;
    for (auto& [threshold, lanes] : rewardConfig_.stageRewards)
        for (auto& lane : lanes) rewards.insert(rewards.end(), lane.begin(), lane.end());
    table_ = PassTable(battlePassColumns, std::move(rewards));
}

int BattlePassConfigProvider::ThresholdOf(int stageIndex) const {
    return stageIndex < 0 ? 0 : rewardConfig_.stageRewards.at(stageIndex).first;
}

int BattlePassConfigProvider::CompletedStages(int progress) const {
    auto isCompleted = [progress](auto& stage) { return stage.first <= progress; };
    return static_cast<int>(std::ranges::count_if(rewardConfig_.stageRewards, isCompleted));
}

BattlePassStageInfo BattlePassConfigProvider::GetStageInfo(int stageIndex, int progress) const {
    const int previous = ThresholdOf(stageIndex - 1);
    return {stageIndex, progress - previous, ThresholdOf(stageIndex) - previous};
}

// If the document lacks the chests' rewards, chests that the player has earned wait for them.
CycledStageInfo BattlePassConfigProvider::GetCycledStageInfo(int progress, int takenCount) const {
    auto& [needed, rewards] = rewardConfig_.cycledReward;
    const int stages = table_.StageCount();
    const auto spent = ThresholdOf(stages - 1) + std::int64_t{takenCount} * needed;
    const auto rest = static_cast<int>(std::max<std::int64_t>(progress - spent, 0));
    return {takenCount + stages, rest % needed, needed, rewards.empty() ? 0 : rest / needed};
}

}  // namespace mapwright
