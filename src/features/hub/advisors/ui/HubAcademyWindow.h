#pragma once
#include "features/hub/advisors/HubMinistryService.h"
#include "features/hub/ui/HubBuildingWindow.h"
#include "features/rewards/ui/InventoryWindow.h"

namespace mapwright {

class HubCurrencyContainerController;

// An advisor's card in a list, with the pennant of the advisor's own ministry.
class HubAdvisorWindowCard : public InventoryWindowCard {
public:
    HubAdvisorWindowCard(Node& owner, const HubAdvisorFeature& advisors, const HubMinistrySettings& ministries)
        : InventoryWindowCard(owner), advisors_(advisors), ministries_(ministries) {}

    void UpdateVisuals(Data data) override;

private:
    const HubAdvisorFeature& advisors_;
    const HubMinistrySettings& ministries_;
};

// The cards of all advisors, for the academy and for the second tab of the player's collection.
class HubAcademyWindowControllerLogic : public IAdvisorsTab {
public:
    HubAcademyWindowControllerLogic(HubAdvisorFeature& advisors, const InventoryNotificationService& markers,
                                    Navigator& navigator, HubCurrencyContainerController& bars, Scope& scene)
        : advisors_(advisors), markers_(markers), navigator_(navigator), bars_(bars), scene_(scene) {}

    Inventory* Advisors() override { return advisors_.IsOpen() ? &advisors_ : nullptr; }
    std::string CardLayout() const override { return "AdvisorCard"; }
    InventoryWindowCard::Data CreateCardWindowData(InventoryItem& advisor) override;
    ICurrencyContainerController& HubBars() override;

private:
    HubAdvisorFeature& advisors_;
    const InventoryNotificationService& markers_;
    Navigator& navigator_;
    HubCurrencyContainerController& bars_;
    Scope& scene_;
};

// The academy's window, where advisors are upgraded as far as the academy's level allows.
class HubAcademyWindow : public HubBuildingWindow, public IHubAcademyWindow {
public:
    HubAcademyWindow(Node& view, const Services& services, HubAdvisorFeature& advisors,
                     HubAcademyWindowControllerLogic& logic);

    void SetData(bool neededToExpandUpgradePanel) override {
        this->neededToExpandUpgradePanel = neededToExpandUpgradePanel;
    }

private:
    void OnShow() override;
    void UpdateVisual() override;

    HubAdvisorFeature& advisors_;
    HubAcademyWindowControllerLogic& logic_;
};

}  // namespace mapwright
