#include "features/capture/ui/CtForgottenRewardsWindow.h"

#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/event/CaptureTerritoriesEvent.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/capture/ui/CtPremiumWindow.h"
#include "features/events/ui/BattlePassWindowRewardElement.h"
#include "features/events/ui/RewardItems.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/lifecycle/Features.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

CtOwedRewards CtForgottenRewardsWindow::Sample() {
    namespace Resources = Constants::UserResource;
    return {.result = LeaderBoardRewardData{.rank = 3, .points = 81'600},
            .ofLeaderboard = {{Resources::CRYSTAL, 150}, {Resources::STAR, 500}},
            .ofBattlePass = {{Resources::STAR, 50}, {Resources::Hub::SUMMONING_CRYSTAL, 2}, {Resources::CRYSTAL, 25}}};
}

void CtForgottenRewardsWindow::OnShow() {
    StartOnClick(shown, {&node.Find<Button>("Claim")}, [this] { return OnClaimButtonClicked(); });
}

// The next run may have ended while this window was open. If so, the reward for the place that was shown here has
// already been given.
void CtForgottenRewardsWindow::OnFocus() {
    if (event_.HasUnclaimedRewards()) owed_ = CtOwedRewards::In(event_.DataLayer().GeneralData(), event_.Leaderboard());
    SetupLeaderboardRewards();
    SetupBattlePassRewards();
}

void CtForgottenRewardsWindow::SetupLeaderboardRewards() {
    const auto& result = owed_.result;
    node.Find("Showcase").SetActive(result.has_value());
    rewardItems_.Fill(node.Find("Reward"), owed_.ofLeaderboard);
    if (!result) return;
    node.Find<Text>("Rank").Set(std::to_string(result->rank));
    node.Find<Text>("Score").Set(ToKFormat(result->points));
}

void CtForgottenRewardsWindow::SetupBattlePassRewards() {
    const auto rewards = CombineItems(owed_.ofBattlePass);
    node.Find("BattlePass").SetActive(!rewards.empty());
    ShowRewards(node.Find("Cell"), rewards, rewards_);
}

// The rewards are claimed after the offer, so they include what the player has bought there.
Flow<> CtForgottenRewardsWindow::OnClaimButtonClicked() {
    if (!event_.BattlePass().HasPremium() && !features_.IsFeatureActive(event_))
        co_await navigator_.Show<CtPremiumWindow>(
            CtPremiumWindow::Data{.isLastChance = true, .placement = CtConstants::AnalyticsPlacements::BP_LAST_CHANCE});
    Close();
    forgotten_.Claim();
}

}  // namespace mapwright
