#pragma once
#include "features/capture/pass/CtForgottenRewards.h"
#include "shell/ui/Window.h"

namespace mapwright {

class CaptureTerritoriesEvent;
class Navigator;
class RewardItems;
class RuntimeFeaturesComposer;

// Shows how a run ended for the player, and everything that it still owes them. Until the next run begins, a player who
// claims without premium first gets a last chance to buy it, which adds the premium rewards.
class CtForgottenRewardsWindow : public Window {
public:
    CtForgottenRewardsWindow(Node& view, CtForgottenRewards& forgotten, const CaptureTerritoriesEvent& event,
                             const RuntimeFeaturesComposer& features, const RewardService& rewards,
                             const RewardItems& rewardItems, Navigator& navigator)
        : Window(view),
          forgotten_(forgotten),
          event_(event),
          features_(features),
          rewards_(rewards),
          rewardItems_(rewardItems),
          navigator_(navigator) {}

    void SetData(CtOwedRewards owed) { owed_ = std::move(owed); }  // shown unless the event has unclaimed rewards
    static CtOwedRewards Sample();

private:
    void OnShow() override;
    void OnFocus() override;
    void SetupLeaderboardRewards();
    void SetupBattlePassRewards();
    Flow<> OnClaimButtonClicked();

    CtForgottenRewards& forgotten_;
    const CaptureTerritoriesEvent& event_;
    const RuntimeFeaturesComposer& features_;
    const RewardService& rewards_;
    const RewardItems& rewardItems_;
    Navigator& navigator_;
    CtOwedRewards owed_;
};

}  // namespace mapwright
