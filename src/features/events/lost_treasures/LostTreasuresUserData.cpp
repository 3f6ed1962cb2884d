#include "features/events/lost_treasures/LostTreasuresUserData.h"

#include <algorithm>

#include "features/events/ForgottenRewards.h"

namespace mapwright {
namespace {

constexpr Limits indexOrNone{-1, countable.most};

}  // namespace

void LostTreasuresMilestone::Fields(RecordFields& field) {
    field("pickaxeCount", pickaxeCount, notNegative);
    field("chest", chest);
}

std::vector<RewardData> LostTreasuresForgottenRewardsData::AsRewards() const {
    std::vector<RewardData> all;
    for (auto& milestone : rewards) std::ranges::copy(milestone.chest.ConvertToRewardData(), std::back_inserter(all));
    return all;
}

void LostTreasuresForgottenRewardsData::Fields(RecordFields& field) {
    field("rewards", rewards);
    if (!field.Reading()) return;
    auto isUnbelievable = [](const LostTreasuresMilestone& milestone) {
        return !std::ranges::all_of(milestone.chest.ConvertToRewardData(), IsBelievableReward);
    };
    if (std::erase_if(rewards, isUnbelievable) > 0) field.Refuse("rewards", "some that nobody can have won");
}

void LostTreasuresPassProgress::Fields(RecordFields& field) {
    field("stageIndex", stageIndex, countable);
    field("stageProgress", stageProgress, countable);
    field("stageNeededProgress", stageNeededProgress, countable);
    field("selectedTopRewardDataIndex", selectedTopRewardDataIndex, indexOrNone);
    field("claimedRewardsDictionary", claimedRewardsDictionary);
}

void LostTreasuresMilestoneData::Fields(RecordFields& field) {
    field("claimedMilestonesIndex", claimedMilestonesIndex);
    field("spendPickaxeCount", spendPickaxeCount, notNegative);
}

void LostTreasuresGoalsData::Fields(RecordFields& field) {
    field("activeGoals", activeGoals);
    field("completedIds", completedIds);
    field("unlisted", unlisted);
}

void LostTreasuresOffersData::Fields(RecordFields& field) { field("purchasedOffers", purchasedOffers); }

void LostTreasuresAnalyticsData::Fields(RecordFields& field) {
    field("totalPickaxeSpent", total.pickaxesSpent, notNegative);
    field("totalPickaxeEarned", total.pickaxesEarned, notNegative);
    field("totalStonesOpened", total.stonesOpened, countable);
    field("totalMilestonesClaimed", total.milestonesClaimed, countable);
    field("totalCompletedGoalsCount", total.completedGoals, countable);
    field("pickaxeSpent", stage.pickaxesSpent, notNegative);
    field("pickaxeEarned", stage.pickaxesEarned, notNegative);
    field("stonesOpened", stage.stonesOpened, countable);
    field("milestonesClaimed", stage.milestonesClaimed, countable);
    field("completedGoalsCount", stage.completedGoals, countable);
}

void LostTreasuresEventData::Fields(RecordFields& field) {
    field("previousPassIndex", previousPassIndex, indexOrNone);
    field("lastShowedOfferIndex", lastShowedOfferIndex, countable);
    field("isGoalsWindowShowedAfterReset", isGoalsWindowShowedAfterReset);
    field("isShopWindowShowedAfterReset", isShopWindowShowedAfterReset);
    field("isPreTransitionWindowShowed", isPreTransitionWindowShowed);
}

void LostTreasuresUserData::Reset() {
    *this = {.forgottenRewardsData = std::move(forgottenRewardsData), .eventData = eventData};
}

void LostTreasuresUserData::Fields(RecordFields& field) {
    field("isStartButtonPressed", isStartButtonPressed);
    field("forgottenRewardsData", forgottenRewardsData);
    field("excavationPassProgress", excavationPassProgress);
    field("milestoneData", milestoneData);
    field("goalsData", goalsData);
    field("offersData", offersData);
    field("analyticsData", analyticsData);
    field("eventData", eventData);
    field("leftPickaxes", leftPickaxes, notNegative);
    field("unlistedProgress", unlistedProgress);
}

}  // namespace mapwright
