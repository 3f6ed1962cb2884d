#include "features/capture/event/CtForgottenRewards.h"

#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/event/CtDataLayer.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/rewards/RewardsAnalyticsNames.h"

namespace mapwright {

void CtForgottenRewards::Claim() {
    namespace Income = Constants::Analytics::Income;
    using namespace CtConstants::AnalyticsPlacements;
    const std::array owed{
        RewardAccrueData{leaderboard_.UnclaimedReward(), {.placement = EventPlacement(Income::LEADERBOARD)}},
        RewardAccrueData{std::exchange(event_->battlePassData.forgottenRewards, {}).Entries(),
                         {.placement = EventPlacement(Income::BATTLE_PASS)}}};
    if (leaderboard_.HasUnclaimedReward()) event_->leaderboardData.rewardData.reset();
    rewards_.AccrueBatch(owed, {.placement = EventPlacement(FORGOTTEN_REWARDS)});
}

}  // namespace mapwright
