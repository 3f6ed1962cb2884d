#pragma once
#include "features/hub/advisors/HubAdvisorSummonController.h"
#include "features/hub/ui/HubBuildingWindow.h"

namespace mapwright {

class Navigator;
class ResourceSettingsProvider;
class ShopDoor;
class WalletService;

// The shrine's window, where the player summons advisors, one or several at a time. It shows how likely each rarity is,
// and when a legendary advisor is guaranteed.
class HubShrineWindow : public HubBuildingWindow, public IHubShrineWindow {
public:
    HubShrineWindow(Node& view, const Services& services, HubAdvisorSummonController& summons, Navigator& navigator,
                    ShopDoor& shop, WalletService& wallet, const ResourceSettingsProvider& resources);

    void SetData(bool neededToExpandUpgradePanel) override {
        this->neededToExpandUpgradePanel = neededToExpandUpgradePanel;
    }

private:
    void OnShow() override;
    void OnFocus() override;
    void UpdateVisual() override;
    void UpdateButtonsVisual();
    void ShowDropRates();
    Flow<> OnSummonButtonClicked(SummonButton button);

    HubAdvisorSummonController& summons_;
    Navigator& navigator_;
    ShopDoor& shop_;
    WalletService& wallet_;
    const ResourceSettingsProvider& resources_;
};

}  // namespace mapwright
