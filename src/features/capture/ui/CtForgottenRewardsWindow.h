#pragma once
#include "features/capture/pass/CtForgottenRewards.h"
#include "shell/ui/Window.h"

namespace mapwright {

class CaptureTerritoriesEvent;
class Navigator;
class RewardItems;
class RuntimeFeaturesComposer;

// How a run ended for the player, and all that it still owes him. Who claims without premium may buy it a last time
// first, and then gets that lane's rewards too.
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

    void SetData(CtOwedRewards owed) { owed_ = std::move(owed); }  // for when nothing is owed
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
