#include "features/capture/event/CtForgottenRewards.h"

#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/event/CtDataLayer.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/rewards/RewardsAnalyticsNames.h"

namespace mapwright {

void CtForgottenRewards::Claim() {
    namespace Income = Constants::Analytics::Income;
    auto placement = [](std::string_view place) {
        return fmt::format("{}{}", CtConstants::AnalyticsPlacements::CAPTURE_TERRITORIES_PREFIX, place);
    };
    const std::array owed{
        RewardAccrueData{leaderboard_.UnclaimedReward(), {.placement = placement(Income::LEADERBOARD)}},
        RewardAccrueData{std::exchange(event_->battlePassData.forgottenRewards, {}).Entries(),
                         {.placement = placement(Income::BATTLE_PASS)}}};
    if (leaderboard_.HasUnclaimedReward()) event_->leaderboardData.rewardData.reset();
    rewards_.AccrueBatch(owed, {.placement = placement(CtConstants::AnalyticsPlacements::FORGOTTEN_REWARDS)});
}

}  // namespace mapwright
