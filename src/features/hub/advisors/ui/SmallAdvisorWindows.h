#pragma once
#include "features/rewards/ui/BuyResourcesWindow.h"
#include "features/rewards/ui/MainRewardWindow.h"
#include "shell/ui/IDisableBuildingSound.h"

namespace mapwright {

// Offers what an advisor lacks for crystals. Whoever opens it sees to it that the player can have more of them: when he
// has too few, it tells its caller and stays.
class HubBuyAdvisorCardsWindow : public BuyResourcesWindow, public IDisableBuildingSound {
public:
    using BuyResourcesWindow::BuyResourcesWindow;
    static ItemUpgradeWindowParams Sample() { return {IdToGuidConverter::GetGuid("advisor_monk")}; }

private:
    void OnItemUpgradeFailed(const Refusal&) override { result = Purchase::Failed; }
};

// Sums up the rewards of the village.
class HubAdvisorRewardWindow : public MainRewardWindow {
public:
    using MainRewardWindow::MainRewardWindow;
    static RewardViewData Sample() {
        return {.rewardData = {{IdToGuidConverter::GetGuid("advisor_guard"), 3}}, .placement = "sample"};
    }
};

}  // namespace mapwright
