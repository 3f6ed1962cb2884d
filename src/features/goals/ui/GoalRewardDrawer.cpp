#include "features/goals/ui/GoalRewardDrawer.h"

#include "engine/widgets/Visuals.h"
#include "features/rewards/RewardService.h"
#include "services/core/texts/NumberText.h"

namespace mapwright {

void GoalRewardDrawer::DrawReward(const GoalReward& reward) {
    const auto award = reward.AsAward();
    node.Find<Image>("RewardIcon").Set(rewards_.GetInfo({award.currency, award.amount}).icon);
    node.Find<Text>("RewardAmount").Set(ToKFormat(award.amount));
}

}  // namespace mapwright
