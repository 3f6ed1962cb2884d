#include "features/events/lost_treasures/LostTreasuresConfig.h"

#include <algorithm>

#include "features/events/ForgottenRewards.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {
namespace {

constexpr Amount largestMultiplier = 100;

using Constants::UserResource::LostTreasures::IsMultiplier;
using Constants::UserResource::LostTreasures::MULTIPLIER;

// A stone as the document describes it: a kind, and a list whose first object holds the rest.
struct ExcavationRewardInfo {
    static constexpr std::string_view SINGLE_REWARD = "SingleReward", MULTIPLIER_REWARD = "MultiplierReward",
                                      TOP_REWARD = "TopReward";
    struct Parameter {
        RewardData reward;
        Amount multiplier = 0;
        std::vector<RewardData> items;

        void Fields(RecordFields& field) {
            reward.Fields(field);
            field("Multiplier", multiplier);
            field("ItemsReward", items);
        }
    };

    std::string type;
    std::vector<Parameter> parameter;

    // Returns nullopt for the top reward. No other kind has an empty parameter, so it is recognised even if its type is
    // misspelt, unless the stage lists another top reward.
    std::optional<RewardData> Reward(bool isTopListed) const {
        const auto content = parameter.empty() ? Parameter() : parameter.front();
        if (type == SINGLE_REWARD) return content.reward;
        if (type == MULTIPLIER_REWARD) return RewardData{MULTIPLIER, content.multiplier};
        if (type == TOP_REWARD) return std::nullopt;
        if (isTopListed || content.reward != RewardData() || content.multiplier != 0) return RewardData();
        Slips::NoteUnknown(type);
        return std::nullopt;
    }
    void Fields(RecordFields& field) {
        field("type", type);
        field("parameter", parameter);
    }
};

bool IsUsableStone(const std::optional<RewardData>& reward) {
    return !reward ||
           (IsBelievableReward(*reward) && (!IsMultiplier(reward->Guid) || reward->Amount <= largestMultiplier));
}

// Whether the reward may stand in for another one. The top reward is paid once, and multipliers multiply each other.
bool IsPlainStone(const std::optional<RewardData>& reward) {
    return reward && !IsMultiplier(reward->Guid) && IsBelievableReward(*reward);
}

bool FitsBoard(const ExcavationStage& stage) {
    return !stage.rewards.empty() && stage.rewards.size() <= ExcavationStage::mostStones;
}

Amount PriceAt(const std::vector<Amount>& prices, int openStones) {
    return prices[std::min<std::size_t>(openStones, prices.size() - 1)];
}

bool ArePrices(const std::vector<Amount>& prices) {
    return !prices.empty() && std::ranges::all_of(prices, [](Amount price) { return price >= 0; });
}

}  // namespace

int ExcavationStage::TopRewardIndex() const {
    const auto top = std::ranges::find(rewards, std::optional<RewardData>());
    return top == rewards.end() ? -1 : static_cast<int>(top - rewards.begin());
}

void ExcavationStage::Fields(RecordFields& field) {
    int stageIndex = 0;  // only for people who edit the document
    std::vector<ExcavationRewardInfo> rewardsInfo;
    field("stageIndex", stageIndex);
    field("rewardsInfo", rewardsInfo);
    const bool isTopListed =
        std::ranges::count(rewardsInfo, ExcavationRewardInfo::TOP_REWARD, &ExcavationRewardInfo::type) > 0;
    for (auto& info : rewardsInfo) rewards.push_back(info.Reward(isTopListed));
}

// The player's pass, stage, next stone and chosen top reward are saved as places in these lists, so none may move up.
void ExcavationPass::Sift(const Sieve& sieve) {
    for (auto& stage : excavationStages) sieve.Replace("rewardsInfo", stage.rewards, IsUsableStone, IsPlainStone);
    sieve.Replace("excavationStages", excavationStages, FitsBoard, FitsBoard);
    sieve.Replace("excavationPassTopRewardInfo", topRewards, IsBelievableReward, IsBelievableReward);
}

void ExcavationPass::Fields(RecordFields& field) {
    ExcavationRewardInfo topRewardInfo;
    field("excavationStages", excavationStages);
    field("excavationPassTopRewardInfo", topRewardInfo);
    if (!topRewardInfo.parameter.empty()) topRewards = topRewardInfo.parameter.front().items;
}

void LostTreasuresExcavationConfig::Sift(const Sieve& sieve) {
    for (auto& pass : excavationPasses) pass.Sift(sieve);
    const auto isWhole = [](auto& pass) { return !pass.excavationStages.empty() && !pass.topRewards.empty(); };
    sieve.Replace("excavationPasses", excavationPasses, isWhole, isWhole);
}

void LostTreasuresExcavationConfig::Fields(RecordFields& field) { field("excavationPasses", excavationPasses); }

Amount LostTreasuresExcavationPrices::GetCurrentPrice(int openStones) const {
    return PriceAt(excavationOpenPrices, openStones);
}

Amount LostTreasuresExcavationPrices::GetCurrentResetPrice(int openStones) const {
    return PriceAt(excavationResetPrices, openStones);
}

bool LostTreasuresExcavationPrices::IsUsable() const {
    return ArePrices(excavationOpenPrices) && ArePrices(excavationResetPrices);
}

void LostTreasuresExcavationPrices::Fields(RecordFields& field) {
    field("excavationOpenPrices", excavationOpenPrices);
    field("excavationResetPrices", excavationResetPrices);
}

void LostTreasuresMilestoneConfig::Sift(const Sieve& sieve) {
    for (auto& milestone : milestones)  // all stay, as claims are saved by a milestone's place
        sieve.Keep("milestones", milestone.chest.loot,
                   [](auto& item) { return IsBelievableReward({item.id, item.amount}); });
}

bool LostTreasuresMilestoneConfig::IsUsable() const {
    return !milestones.empty() && milestones.front().pickaxeCount > 0 &&
           std::ranges::adjacent_find(milestones, std::greater_equal(), &LostTreasuresMilestone::pickaxeCount) ==
               milestones.end();
}

LostTreasuresConfigProvider::LostTreasuresConfigProvider(const KwoWrapperGameConfig& config, const Files& files)
    : excavation(ReadExcavation(config, files)),
      prices(ReadTunedOrShipped<LostTreasuresExcavationPrices>(config, files, "lostTreasuresExcavationAndResetPrices",
                                                               &LostTreasuresExcavationPrices::IsUsable)),
      milestones(ReadTunedOrShipped<LostTreasuresMilestoneConfig>(config, files, "lostTreasuresMilestoneConfig",
                                                                  &LostTreasuresMilestoneConfig::IsUsable)),
      config_(config) {}

LostTreasuresExcavationConfig LostTreasuresConfigProvider::ReadExcavation(const KwoWrapperGameConfig& config,
                                                                          const Files& files) {
    return ReadTunedOrShipped<LostTreasuresExcavationConfig>(config, files, "lostTreasuresExcavationConfigJson",
                                                             &LostTreasuresExcavationConfig::IsUsable);
}

int LostTreasuresConfigProvider::PassAfter(int previousPassIndex) const {
    const int last = std::max(static_cast<int>(excavation.excavationPasses.size()) - 1, 0);
    const int next = previousPassIndex < last ? previousPassIndex + 1 : config_.lostTreasuresPassCycleIndex;
    return std::clamp(next, 0, last);
}

}  // namespace mapwright
