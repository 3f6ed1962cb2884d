#pragma once
#include "features/events/ForgottenRewards.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaEvent.h"
#include "features/events/ui/EventWindows.h"

namespace mapwright {

class SecretsOfTheSeaRuleWindow : public EventRuleWindow {
public:
    using EventRuleWindow::EventRuleWindow;

private:
    bool BackHandler() override { return true; }
};

// Rewards in coins are calculated from the income at the moment when the window opens.
class SecretsOfTheSeaForgottenRewardsWindow : public ForgottenRewardsWindow {
public:
    SecretsOfTheSeaForgottenRewardsWindow(Node& view, const RewardService& rewards, SecretsOfTheSeaEvent& event)
        : ForgottenRewardsWindow(view, rewards), event_(event) {}

private:
    void OnShow() override;
    std::vector<RewardData> Rewards() const override { return SumUpRewards(event_.ForgottenRewards(income_)); }
    void Claim(Vec2 flyFrom) override { event_.ClaimForgottenRewards({income_, flyFrom}); }

    SecretsOfTheSeaEvent& event_;
    Amount income_ = 0;
};

}  // namespace mapwright
