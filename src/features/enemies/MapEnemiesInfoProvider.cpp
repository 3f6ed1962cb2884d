#include "features/enemies/MapEnemiesInfoProvider.h"

#include <algorithm>

#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {

void MapEnemiesInfoProvider::Initialize() {
    info_ =
        ReadTunedOrShipped<VillageRewardsInfo>(config_, files_, "villageRewardsJson", &VillageRewardsInfo::IsUsable);
}

const VillageReward& MapEnemiesInfoProvider::At(std::ptrdiff_t place) const {
    return info_.rewards[static_cast<std::size_t>(place) % info_.rewards.size()];
}

const VillageReward* MapEnemiesInfoProvider::GetNextReward() const {
    for (std::ptrdiff_t ahead = 1; ahead <= std::ssize(info_.rewards); ++ahead)
        if (auto& reward = At(data_->currentRewardIndex + ahead); IsRewardCanBeGiven(reward)) return &reward;
    return nullptr;
}

const VillageReward& MapEnemiesInfoProvider::GetNextReward(const VillageReward& after) const {
    return At(&after - info_.rewards.data() + 1);
}

const VillageReward* MapEnemiesInfoProvider::GetRewardById(int id) const {
    const auto found = std::ranges::find(info_.rewards, id, &VillageReward::id);
    return found == info_.rewards.end() ? nullptr : &*found;
}

bool MapEnemiesInfoProvider::IsRewardCanBeGiven(const VillageReward& reward) const {
    return reward.isRepeated || std::ranges::count(data_->givenRewards, reward.id) == 0;
}

void MapEnemiesInfoProvider::AddGivenRewardToUserData(const VillageReward& reward) {
    data_->givenRewards.push_back(reward.id);
    data_->currentRewardIndex = static_cast<int>(GetRewardById(reward.id) - info_.rewards.data());
}

}  // namespace mapwright
