#pragma once
#include "features/hub/advisors/HubMinistryService.h"
#include "features/hub/advisors/ui/AdvisorSelectWindow.h"

namespace mapwright {

// Chooses the advisor of a building on the main map.
class HubAdvisorBuildingSelectWindow : public AdvisorBuildingSelectWindow {
public:
    HubAdvisorBuildingSelectWindow(Node& view, HubAdvisorRoster& roster, AdvisorSelectServices& services)
        : AdvisorBuildingSelectWindow(view, roster, services) {}

    static BuildingId Sample();  // the city of the first level

private:
    void OnFocus() override;
};

// Chooses the advisor of a ministry. The choice takes effect when the player confirms it or closes the window, but not
// when they go on to the academy.
class HubAdvisorSelectWindow : public AdvisorSelectWindow {
public:
    HubAdvisorSelectWindow(Node& view, HubAdvisorFeature& advisors, const HubMinistrySettings& ministries,
                           AdvisorSelectServices& services)
        : AdvisorSelectWindow(view, advisors, services), advisors_(advisors), ministries_(ministries) {}

    void SetData(std::string ministryId) { ministryId_ = std::move(ministryId); }
    static std::string Sample() { return "axe_ministry"; }

private:
    void OnFocus() override;
    void OnCloseClick() override { OnAdvisorSelected(); }
    void Redraw() override;
    AdvisorWindowAvatar::Look LookOf(const InventoryItem& advisor) const override;
    void OnAdvisorClicked(const InventoryItem& advisor) override;
    void OnAdvisorSelected();

    HubAdvisorFeature& advisors_;
    const HubMinistrySettings& ministries_;
    std::string ministryId_;
    ResourceId currentAdvisorId_;  // chosen, but not appointed yet
};

}  // namespace mapwright
