#include "features/events/ForgottenRewards.h"

#include <algorithm>

#include "features/rewards/RewardService.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/resources/KnownResources.h"

namespace mapwright {

void ForgottenRewards::Append(std::span<const RewardData> rewards) {
    entries_.insert(entries_.end(), rewards.begin(), rewards.end());
}

void ForgottenRewards::Claim(RewardService& rewards, const RewardAccrueContext& context) {
    rewards.AccrueReward(std::exchange(entries_, {}), context);
}

void ForgottenRewards::Fields(RecordFields& field) {
    field(entries_);
    if (field.Reading() && std::erase_if(entries_, std::not_fn(IsBelievableReward)) > 0)
        field.Refuse("rewards", "some that nobody can have won");
}

bool IsBelievableReward(const RewardData& reward) {
    constexpr Amount mostChests = 1000;
    if (!FindKnownResource(reward.Guid) || reward.Amount <= 0) return false;
    return reward.Amount <= mostChests || !Constants::Chest::IsChest(reward.Guid);
}

std::vector<RewardData> SumUpRewards(std::span<const RewardData> rewards) {
    auto sums = CombineItems(rewards);
    std::ranges::stable_sort(sums, std::greater(), &RewardData::Amount);
    return sums;
}

}  // namespace mapwright
