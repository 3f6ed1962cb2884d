#pragma once
#include "features/events/battle_pass/BattlePassEvent.h"
#include "features/events/ui/EventUiInvoker.h"

namespace mapwright {

class FlyResourceController;
class GuideStatus;
class HandHintService;

// The pass's button on the map. It works like every event's button, but coins also fly to it, and a hand points at it
// when many rewards are waiting.
class BattlePassUiInvoker : public EventUiInvoker {
public:
    struct Services {
        BattlePassEvent& event;
        ActiveBattlePassState& state;
        BattlePassInfo& info;
        CoinBattlePass& coins;
        BattlePassAnalytics& analytics;
        const GuideStatus& guides;
        HandHintService& hands;
        FlyResourceController& flights;
        const EventUiInvoker::Services& common;
    };
    explicit BattlePassUiInvoker(const Services& services);

    bool HasUnclaimedRewards() const override { return services_.info.HasForgottenRewards(); }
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

    const Services services_;
    Scope hints_;
};

}  // namespace mapwright
