#include "features/events/lost_treasures/LostTreasuresMilestoneService.h"

#include <algorithm>

#include "features/events/lost_treasures/LostTreasuresAnalytics.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/core/ids/ResourceIds.h"
#include "world/economy/WalletService.h"

namespace mapwright {

void LostTreasuresMilestoneService::Begin(Scope& period) {
    isRunning_ = true;
    auto& pickaxes = *wallet_.TryGetStorage(Constants::UserResource::LostTreasures::PICKAXE);
    period.Add(pickaxes.AddedOrRemoved.Connect([this](const StorageChange& change) {
        if (change.amount >= 0) return;
        auto& spent = info_.record->milestoneData.spendPickaxeCount;
        spent = AddSaturated(spent, -change.amount);
        Changed.Raise();
    }));
}

void LostTreasuresMilestoneService::Finish() {
    for (int index = 0; index < std::ssize(Milestones()); ++index)
        if (IsReadyToClaim(index)) {
            info_.record->forgottenRewardsData.rewards.push_back(Milestones()[index]);
            info_.record->milestoneData.claimedMilestonesIndex.push_back(index);
        }
    isRunning_ = false;
}

int LostTreasuresMilestoneService::NotificationsCount(LostTreasuresPage page) const {
    int count = 0;
    if (page == LostTreasuresPage::Discovery)
        for (int index = 0; index < std::ssize(Milestones()); ++index) count += IsReadyToClaim(index) ? 1 : 0;
    return count;
}

bool LostTreasuresMilestoneService::IsMilestoneClaimed(int index) const {
    return std::ranges::count(info_.record->milestoneData.claimedMilestonesIndex, index) > 0;
}

// A chest without rewards waits until the document has them again.
bool LostTreasuresMilestoneService::IsReadyToClaim(int index) const {
    return isRunning_ && index >= 0 && index < std::ssize(Milestones()) && !IsMilestoneClaimed(index) &&
           SpendPickaxeCount() >= Milestones()[index].pickaxeCount && !Milestones()[index].chest.loot.empty();
}

int LostTreasuresMilestoneService::FirstUnclaimedIndex() const {
    for (int index = 0; index < std::ssize(Milestones()); ++index)
        if (!IsMilestoneClaimed(index)) return index;
    return -1;
}

Refusal LostTreasuresMilestoneService::TryCollectMilestone(int index, Vec2 flyFrom) {
    if (!IsReadyToClaim(index)) return Refusal::NotAvailable;
    auto& milestone = Milestones()[index];
    info_.record->milestoneData.claimedMilestonesIndex.push_back(index);
    analytics_.OnMilestoneCollected();
    rewards_.AccrueReward(
        milestone.chest.ConvertToRewardData(),
        {.placement = std::string(Constants::Analytics::Events::LOST_TREASURE), .flyResourceStartPosition = flyFrom});
    analytics_.TrackMilestoneCollected(milestone);
    Changed.Raise();
    return Refusal::None;
}

}  // namespace mapwright
