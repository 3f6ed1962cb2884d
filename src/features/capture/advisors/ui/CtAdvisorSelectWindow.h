#pragma once
#include "features/capture/advisors/AdvisorAppointmentsService.h"
#include "features/hub/advisors/ui/AdvisorSelectWindow.h"

namespace mapwright {

// Chooses the advisor of a building on the event's map.
class CtAdvisorSelectWindow : public AdvisorBuildingSelectWindow {
public:
    CtAdvisorSelectWindow(Node& view, CtAdvisorRoster& roster, AdvisorSelectServices& services)
        : AdvisorBuildingSelectWindow(view, roster, services) {}

    static BuildingId Sample();  // the player's city, which has the same place on all levels

private:
    std::vector<InventoryItem*> InOrder() const override;
    AdvisorWindowAvatar::Look LookOf(const InventoryItem& advisor) const override;
    Flow<> ShowUpgradeOf(const InventoryItem& advisor) override;
    void OnMoved() override { Close(); }
};

}  // namespace mapwright
