#pragma once
#include "features/events/battle_pass/BattlePassEvent.h"
#include "features/events/ui/EventUiInvoker.h"

namespace mapwright {

class FlyResourceController;
class GuideStatus;
class HandHintService;

// Beyond what all events do: coins fly to its button, and a hand points there when many rewards wait.
class BattlePassUiInvoker : public EventUiInvoker {
public:
    BattlePassUiInvoker(BattlePassEvent& event, ActiveBattlePassState& state, BattlePassInfo& info,
                        CoinBattlePass& coins, BattlePassAnalytics& analytics, const GuideStatus& guides,
                        HandHintService& hands, FlyResourceController& flights, const Services& services);

    bool HasUnclaimedRewards() const override { return info_.HasForgottenRewards(); }
    int HudMarker() const override;
    void OnHudButtonClicked() override;

private:
    bool IsIntroduced() const override;
    Flow<> ShowWelcomeWindow() override;
    Flow<> ShowMainWindow() override;
    Flow<> ShowForgottenRewardsWindow() override;
    void OnEventFinished() override;

    void RestartHints();
    Flow<> HintAtHudButton();
    void FlyCoins(Hex from, int count);

    ActiveBattlePassState& state_;
    BattlePassInfo& info_;
    BattlePassAnalytics& analytics_;
    const GuideStatus& guides_;
    HandHintService& hands_;
    FlyResourceController& flights_;
    Scope hints_;
};

}  // namespace mapwright
