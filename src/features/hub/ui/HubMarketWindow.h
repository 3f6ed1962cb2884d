#pragma once
#include <set>

#include "features/hub/HubMarket.h"
#include "features/hub/ui/HubBuildingWindow.h"

namespace mapwright {

class HintPopupService;

// The market's window with today's offers. It can open scrolled to one of them.
class HubMarketWindow : public HubBuildingWindow {
public:
    struct Data {
        bool neededToExpandUpgradePanel = false;
        ResourceId scrollToResource = {};
    };
    HubMarketWindow(Node& view, const Services& services, HubMarket& market, RewardService& rewards,
                    HintPopupService& hints);

    void SetData(const Data& data);
    void ScrollTo(ResourceId goods);  // to the top if no offer has them

private:
    void OnShow() override;
    void OnFocus() override;
    void UpdateVisual() override;
    void UpdateInfo();
    void UpdateOffers();
    void ShowOffer(Node& cell, const HubMarkerOffer& offer);
    void SetLocked(Node& cover, const HubMarkerOffer& offer);
    Flow<> LeadTo(Handle<Node> cell, ResourceId goods);
    void OnShopItemClicked(Node& cell, const HubMarkerOffer& offer);

    HubMarket& market_;
    RewardService& rewards_;
    HintPopupService& hints_;
    ResourceId scrollToResource_;
    std::vector<HubMarkerOffer> offers_;  // as they are shown
    std::set<int> locked_;                // by their numbers
};

}  // namespace mapwright
