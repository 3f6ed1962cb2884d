#include "services/core/resources/RewardData.h"

#include <algorithm>

#include "services/core/ids/ResourceIds.h"
#include "services/core/resources/KnownResources.h"

namespace mapwright {

std::string_view RewardData::ConfigId() const { return IdToGuidConverter::GetId(Guid); }

std::vector<RewardData> CombineItems(std::span<const RewardData> rewards) {
    std::vector<RewardData> combined;
    for (auto& reward : rewards) {
        auto same = std::ranges::find(combined, reward.Guid, &RewardData::Guid);
        if (same == combined.end())
            combined.push_back(reward);
        else
            same->Amount = AddSaturated(same->Amount, reward.Amount);
    }
    return combined;
}

std::vector<RewardData> SortItems(std::span<const RewardData> rewards) {
    auto rank = [](const RewardData& reward) {
        if (Constants::Chest::IsChest(reward.Guid)) return 0;
        return Constants::UserResource::IsGlobalResource(reward.Guid) ? 2 : 1;
    };
    std::vector<RewardData> sorted(rewards.begin(), rewards.end());
    std::ranges::stable_sort(sorted, {}, rank);
    return sorted;
}

}  // namespace mapwright
