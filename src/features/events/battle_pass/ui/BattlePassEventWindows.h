#pragma once
#include "features/events/battle_pass/BattlePassEvent.h"
#include "features/events/ui/EventWindows.h"

namespace mapwright {

class Navigator;

class BattlePassWelcomeWindow : public EventWelcomeWindow {
public:
    BattlePassWelcomeWindow(Node& view, const BattlePassEvent& event, ActiveBattlePassState& state,
                            const BattlePassInfo& info, Navigator& navigator, Scope& scene)
        : EventWelcomeWindow(view, event), state_(state), info_(info), navigator_(navigator), scene_(scene) {}

private:
    void OnShow() override;
    void OnStartButtonClicked() override;

    ActiveBattlePassState& state_;
    const BattlePassInfo& info_;
    Navigator& navigator_;
    Scope& scene_;
};

class BattlePassRuleWindow : public EventRuleWindow {
public:
    BattlePassRuleWindow(Node& view, const BattlePassInfo& info);
};

class BattlePassForgottenRewardsWindow : public ForgottenRewardsWindow {
public:
    BattlePassForgottenRewardsWindow(Node& view, const RewardService& rewards, ActiveBattlePassState& state,
                                     const BattlePassInfo& info)
        : ForgottenRewardsWindow(view, rewards), state_(state), info_(info) {}

private:
    void OnShow() override;
    std::vector<RewardData> Rewards() const override { return SumUpRewards(info_.Forgotten()); }
    void Claim(Vec2 flyFrom) override { state_.ClaimForgottenRewards(flyFrom); }

    ActiveBattlePassState& state_;
    const BattlePassInfo& info_;
};

}  // namespace mapwright
