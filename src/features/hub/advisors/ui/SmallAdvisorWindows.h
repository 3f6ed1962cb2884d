#pragma once
#include "features/rewards/ui/BuyResourcesWindow.h"
#include "features/rewards/ui/MainRewardWindow.h"
#include "shell/ui/IDisableBuildingSound.h"

namespace mapwright {

// Sells what an advisor still needs, for crystals. If the player has too few crystals, the window stays open, and its
// result is `Failed` once it closes. The caller then has to show the player where to get more.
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
