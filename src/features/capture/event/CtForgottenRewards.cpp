#include "features/capture/event/CtForgottenRewards.h"

#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/event/CtDataLayer.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/rewards/RewardsAnalyticsNames.h"

namespace mapwright {

const std::optional<LeaderBoardRewardData>& CtForgottenRewards::Result() const {
    return event_->leaderboardData.rewardData;
}

std::vector<RewardData> CtForgottenRewards::OfLeaderboard() const { return leaderboard_.UnclaimedReward(); }

const std::vector<RewardData>& CtForgottenRewards::OfBattlePass() const {
    return event_->battlePassData.forgottenRewards.Entries();
}

void CtForgottenRewards::Claim() {
    namespace Income = Constants::Analytics::Income;
    auto placement = [](std::string_view place) {
        return fmt::format("{}{}", CtConstants::AnalyticsPlacements::CAPTURE_TERRITORIES_PREFIX, place);
    };
    const std::array owed{RewardAccrueData{OfLeaderboard(), {.placement = placement(Income::LEADERBOARD)}},
                          RewardAccrueData{std::exchange(event_->battlePassData.forgottenRewards, {}).Entries(),
                                           {.placement = placement(Income::BATTLE_PASS)}}};
    if (leaderboard_.HasUnclaimedReward()) event_->leaderboardData.rewardData.reset();
    rewards_.AccrueBatch(owed, {.placement = placement(CtConstants::AnalyticsPlacements::FORGOTTEN_REWARDS)});
}

}  // namespace mapwright
