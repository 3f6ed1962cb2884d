#include "features/capture/pass/CtForgottenRewards.h"

#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"

namespace mapwright {

CtOwedRewards CtOwedRewards::In(const CtUserData& record, const LeaderboardEvent& leaderboard) {
    return {record.run.leaderboardData.rewardData, leaderboard.UnclaimedReward(),
            record.run.battlePassData.forgottenRewards.Entries()};
}

void CtForgottenRewards::Claim() {
    namespace Income = Constants::Analytics::Income;
    using namespace CtConstants::AnalyticsPlacements;
    const auto owed = CtOwedRewards::In(event_.GeneralData(), leaderboard_);
    const std::array batch{RewardAccrueData{owed.ofLeaderboard, {.placement = EventPlacement(Income::LEADERBOARD)}},
                           RewardAccrueData{owed.ofBattlePass, {.placement = EventPlacement(Income::BATTLE_PASS)}}};
    event_->run.battlePassData.forgottenRewards = {};
    if (leaderboard_.HasUnclaimedReward()) event_->run.leaderboardData.rewardData.reset();
    rewards_.AccrueBatch(batch, {.placement = EventPlacement(FORGOTTEN_REWARDS)});
}

}  // namespace mapwright
