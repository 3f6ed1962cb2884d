#include "features/capture/advisors/ui/AdvisorWindow.h"

#include "features/capture/advisors/AdvisorAppointmentsService.h"
#include "features/capture/advisors/AdvisorsFeature.h"
#include "features/capture/advisors/ui/AdvisorUpgradeWindows.h"
#include "features/rewards/inventory/InventoryNotificationService.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void AdvisorWindowCard::UpdateVisuals(Data data) {
    InventoryWindowCard::UpdateVisuals(std::move(data));
    const auto picture = PictureOfWorkplace(*CardData().item);
    node.Find("Workplace").SetActive(!picture.empty());
    node.Find<Image>("WorkplacePicture").Set(picture);
}

std::string AdvisorWindowCard::PictureOfWorkplace(const InventoryItem& advisor) const {
    const auto place = appointments_.PlaceOf(advisor.Key());
    auto* building = place && advisor.Exists() ? buildings_.Find(*place) : nullptr;
    if (!building) return "";
    if (building->Type() != BuildingTypes::City) return building->data->buildingImage;
    auto* city = cities_.Find(building->cityName);
    return city ? city->buildingImage : "";
}

AdvisorWindow::AdvisorWindow(Node& view, AdvisorsFeature& advisors, const InventoryNotificationService& markers,
                             Navigator& navigator)
    : Window(view),
      advisors_(advisors),
      markers_(markers),
      navigator_(navigator),
      panel_(view.Find<InventoryWindowItemsPanel>("AdvisorsPanel")) {}

void AdvisorWindow::OnShow() { scrollTween_ = panel_.node.Get<ScrollView>().ScrollTo(1.f, 0.5f); }

void AdvisorWindow::OnFocus() {
    panel_.Redraw(advisors_, [this](InventoryItem& advisor) { return CreateCardWindowData(advisor); });
}

InventoryWindowCard::Data AdvisorWindow::CreateCardWindowData(InventoryItem& advisor) {
    return {.item = &advisor,
            .backgroundIcon = advisors_.Rules().settings.BackOf(advisor.settings.itemRarity),
            .bonus = advisor.CalculateBonusForLevel(std::max(advisor.Level(), 1)),
            .coin = Constants::Icons::CT_COIN,
            .isArrowVisible = advisors_.Upgrades().IsItemCanBeUpgraded(advisor),
            .isNew = markers_.IsNewMarkerVisible(advisor),
            .clickAction = [this, params = ItemUpgradeWindowParams{advisor.Key()}] {
                shown.Start(navigator_.Show<AdvisorUpgradeWindow>(params));
            }};
}

}  // namespace mapwright
