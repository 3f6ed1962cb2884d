#include "features/hub/advisors/ui/HubAdvisorSelectWindows.h"

#include "features/hub/advisors/ui/AdvisorSelectConfirmationWindow.h"
#include "features/hub/advisors/ui/HubAcademyWindow.h"
#include "features/hub/advisors/ui/HubAdvisorSelectInfoPanel.h"
#include "features/hub/advisors/ui/HubMinistryFlag.h"
#include "features/hub/ui/HubDoors.h"
#include "services/core/resources/KnownResources.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

void ConnectAcademy(Node& view, Scope& focused, AdvisorSelectServices& services) {
    focused.Add(view.Find<Button>("Academy").Clicked.Connect([&services] {
        services.scene.Start(services.doors.Open(services.village.academy, HubDoors::Current::Closes));
    }));
}

}  // namespace

BuildingId HubAdvisorBuildingSelectWindow::Sample() {
    return MakeBuildingId({6, 8}, IdToGuidConverter::GetGuid("city"));
}

void HubAdvisorBuildingSelectWindow::OnFocus() {
    AdvisorBuildingSelectWindow::OnFocus();
    ConnectAcademy(node, focused, services);
}

void HubAdvisorSelectWindow::OnFocus() {
    currentAdvisorId_ = advisors_.MinistryAdvisorAppointmentService.AdvisorAt(ministryId_);
    auto* ministry = ministries_.GetData(ministryId_);
    node.Find<Text>("Title").SetKey(ministry ? ministry->localizationNameKey : "");
    node.Find<HubMinistryFlag>("HeaderFlag").UpdateVisuals(ministry);
    AdvisorSelectWindow::OnFocus();
    focused.Add(node.Find<Button>("Confirm").Clicked.Connect([this] { OnAdvisorSelected(); }));
    ConnectAcademy(node, focused, services);
}

void HubAdvisorSelectWindow::Redraw() {
    AdvisorSelectWindow::Redraw();
    node.Find<HubAdvisorSelectInfoPanel>("Info").UpdateView(advisors_.TryGetItemByKey(currentAdvisorId_), ministryId_);
}

AdvisorWindowAvatar::Look HubAdvisorSelectWindow::LookOf(const InventoryItem& advisor) const {
    const auto place = advisors_.MinistryAdvisorAppointmentService.PlaceOf(advisor.Key());
    const bool isElsewhere = place && *place != ministryId_;
    auto* chosen = advisors_.TryGetItemByKey(currentAdvisorId_);
    const bool isChosen = chosen == &advisor;
    const float bonus = advisors_.BonusInMinistry(advisor, ministryId_);
    const bool isBetter = chosen && bonus > advisors_.BonusInMinistry(*chosen, ministryId_);
    return {.advisor = &advisor,
            .bonus = bonus,
            .isLocked = !advisor.Exists(),
            .isSelected = isChosen,
            .isFaded = isChosen || isElsewhere || !advisor.Exists(),
            .isUsed = isChosen || isElsewhere,
            .hasMarker = advisor.Exists() && isBetter && !isChosen && !isElsewhere,
            .ministry = ministries_.GetData(advisors_.MinistryOf(advisor))};
}

void HubAdvisorSelectWindow::OnAdvisorClicked(const InventoryItem& advisor) {
    currentAdvisorId_ = advisor.Key() == currentAdvisorId_ ? ResourceId() : advisor.Key();
    Redraw();
}

void HubAdvisorSelectWindow::OnAdvisorSelected() {
    const auto appoint = [this, advisor = currentAdvisorId_] {
        advisors_.MinistryAdvisorAppointmentService.Appoint(ministryId_, advisor);
        Close();
    };
    const auto place = advisors_.MinistryAdvisorAppointmentService.PlaceOf(currentAdvisorId_);
    if (!place || *place == ministryId_) return appoint();
    shown.Start(services.navigator.Show<AdvisorSelectConfirmationWindow>(
        AdvisorMove{currentAdvisorId_, {.ministry = *place}, {.ministry = ministryId_}, appoint, shown.Alive()}));
}

}  // namespace mapwright
