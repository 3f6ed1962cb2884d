#pragma once
#include "features/hub/advisors/HubMinistryService.h"
#include "features/hub/ui/IHubWindow.h"
#include "features/rewards/ui/BaseUpgradeWindow.h"
#include "shell/ui/IDisableBuildingSound.h"

namespace mapwright {

class HubDoors;

// Upgrades an advisor. If something is missing, the button leads to its source: the shrine for cards, the mine for
// elixir, and the academy for a higher level cap.
class HubAdvisorUpgradeWindow : public BaseUpgradeWindow, public IHubWindow, public IDisableBuildingSound {
public:
    HubAdvisorUpgradeWindow(Node& view, UpgradeWindowServices& services, HubAdvisorFeature& advisors,
                            const HubMinistrySettings& ministries, const HubBuildingService& buildings, HubDoors& doors,
                            Scope& scene);

    static ItemUpgradeWindowParams Sample();

private:
    void UpgradeItem() override;
    void RedrawScreenVisual() override;
    void SetupPanels() override;
    std::vector<Counter> Counters() const override;
    std::vector<std::string_view> Glows() const override;
    bool IsButtonBlocked() const override { return IsLockedByAcademy() || BaseUpgradeWindow::IsButtonBlocked(); }

    bool IsLockedByAcademy() const;
    int RequiredAcademyLevel() const;

    HubAdvisorFeature& advisors_;
    const HubMinistrySettings& ministries_;
    const HubBuildingService& buildings_;
    const HubAcademyBuilding& academy_;
    HubDoors& doors_;
    Scope& scene_;  // for the window that opens when this one has closed
};

}  // namespace mapwright
