#pragma once
#include "features/events/lost_treasures/LostTreasuresEvent.h"
#include "features/events/ui/EventWindows.h"

namespace mapwright {

class InventoryRepository;
class Navigator;

// Shows the top rewards of the current pass.
class LostTreasuresWelcomeWindow : public EventWelcomeWindow {
public:
    LostTreasuresWelcomeWindow(Node& view, const LostTreasuresEvent& event, LostTreasuresInfo& info,
                               LostTreasuresAnalytics& analytics, const RewardService& rewards, Navigator& navigator,
                               Scope& scene)
        : EventWelcomeWindow(view, event),
          info_(info),
          analytics_(analytics),
          rewards_(rewards),
          navigator_(navigator),
          scene_(scene) {}

private:
    void OnShow() override;
    void OnFocus() override;
    void OnStartButtonClicked() override;
    Flow<> ShowInfo();

    LostTreasuresInfo& info_;
    LostTreasuresAnalytics& analytics_;
    const RewardService& rewards_;
    Navigator& navigator_;
    Scope& scene_;
};

class LostTreasuresInfoWindow : public EventRuleWindow {
public:
    LostTreasuresInfoWindow(Node& view, LostTreasuresAnalytics& analytics)
        : EventRuleWindow(view), analytics_(analytics) {}

private:
    void OnFocus() override;

    LostTreasuresAnalytics& analytics_;
};

class LostTreasuresForgottenRewardsWindow : public ForgottenRewardsWindow {
public:
    LostTreasuresForgottenRewardsWindow(Node& view, RewardService& rewards, const InventoryRepository& inventory,
                                        LostTreasuresInfo& info, LostTreasuresAnalytics& analytics)
        : ForgottenRewardsWindow(view, rewards),
          service_(rewards),
          inventory_(inventory),
          info_(info),
          analytics_(analytics) {}

private:
    void OnFocus() override;
    std::vector<RewardData> Rewards() const override;
    void Claim(Vec2 flyFrom) override;

    RewardService& service_;
    const InventoryRepository& inventory_;
    LostTreasuresInfo& info_;
    LostTreasuresAnalytics& analytics_;
};

}  // namespace mapwright
