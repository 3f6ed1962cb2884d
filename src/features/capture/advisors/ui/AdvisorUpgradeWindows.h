#pragma once
#include "features/rewards/ui/ItemUpgradeWindow.h"

namespace mapwright {

class IItemOffers;
class PopupsController;

// Sells what an advisor still needs for the next level, for crystals.
class BuyAdvisorCardWindow : public BuyResourcesWindow {
public:
    using BuyResourcesWindow::BuyResourcesWindow;
    static ItemUpgradeWindowParams Sample() { return {IdToGuidConverter::GetGuid("advisor_finn")}; }
};

// Upgrades an advisor of the event. Cards that can't be bought come from the royal machine.
class AdvisorUpgradeWindow : public CardUpgradeWindow {
public:
    AdvisorUpgradeWindow(Node& view, UpgradeWindowServices& services, Navigator& navigator, Scope& scene)
        : CardUpgradeWindow(view, services, navigator), scene_(scene) {}

    static ItemUpgradeWindowParams Sample() { return {IdToGuidConverter::GetGuid("advisor_diego")}; }

private:
    void OnShow() override {}  // looking at an advisor doesn't clear the markers
    void RedrawScreenVisual() override;
    void OpenSourceOfCards() override;
    Flow<Purchase> BuyResources(ItemUpgradeWindowParams params) override {
        return navigator.Show<BuyAdvisorCardWindow>(params);
    }

    Scope& scene_;  // for the machine, which opens when this window has closed
};

// Upgrades a tool in the event's scene. For cards that crystals can't buy, opens an offer that contains them, or
// otherwise the shop.
class CtItemUpgradeWindow : public CardUpgradeWindow {
public:
    CtItemUpgradeWindow(Node& view, UpgradeWindowServices& services, Navigator& navigator, PopupsController& popups,
                        IItemOffers& offers, ShopDoor& shop)
        : CardUpgradeWindow(view, services, navigator), popups_(popups), offers_(offers), shop_(shop) {}

    static ItemUpgradeWindowParams Sample() { return {IdToGuidConverter::GetGuid("item_saw")}; }

private:
    void OpenSourceOfCards() override;

    PopupsController& popups_;
    IItemOffers& offers_;
    ShopDoor& shop_;
};

}  // namespace mapwright
