#include "features/capture/advisors/ui/CtAdvisorSelectWindow.h"

#include "features/capture/advisors/ui/AdvisorUpgradeWindows.h"
#include "services/core/resources/KnownResources.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

BuildingId CtAdvisorSelectWindow::Sample() { return MakeBuildingId({0, -6}, IdToGuidConverter::GetGuid("city")); }

// Returns all advisors in the order of the settings, owned or not.
std::vector<InventoryItem*> CtAdvisorSelectWindow::InOrder() const {
    std::vector<InventoryItem*> inOrder;
    for (auto& settings : advisors.Rules().settings.items.All())
        if (auto* advisor = advisors.TryGetItemByKey(settings.guid)) inOrder.push_back(advisor);
    return inOrder;
}

AdvisorWindowAvatar::Look CtAdvisorSelectWindow::LookOf(const InventoryItem& advisor) const {
    auto look = AdvisorBuildingSelectWindow::LookOf(advisor);
    look.isFaded = look.isUsed;
    look.hasMarker = false;
    return look;
}

Flow<> CtAdvisorSelectWindow::ShowUpgradeOf(const InventoryItem& advisor) {
    return services.navigator.Show<AdvisorUpgradeWindow>(ItemUpgradeWindowParams{advisor.Key()});
}

}  // namespace mapwright
