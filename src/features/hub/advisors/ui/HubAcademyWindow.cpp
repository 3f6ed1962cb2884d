#include "features/hub/advisors/ui/HubAcademyWindow.h"

#include "features/hub/HubTexts.h"
#include "features/hub/advisors/ui/HubAdvisorUpgradeWindow.h"
#include "features/hub/advisors/ui/HubMinistryFlag.h"
#include "features/hub/ui/HubCurrencyContainerController.h"
#include "features/rewards/inventory/InventoryNotificationService.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

namespace Keys = Constants::Localization::Hub;

void HubAdvisorWindowCard::UpdateVisuals(Data data) {
    auto* ministry = ministries_.GetData(advisors_.MinistryOf(*data.item));
    InventoryWindowCard::UpdateVisuals(std::move(data));
    node.Find<HubMinistryFlag>("Flag").UpdateVisuals(ministry);
}

InventoryWindowCard::Data HubAcademyWindowControllerLogic::CreateCardWindowData(InventoryItem& advisor) {
    return {.item = &advisor,
            .backgroundIcon = advisors_.Rules().settings.BackOf(advisor.settings.itemRarity),
            .bonus = advisor.CalculateBonusForLevel(std::max(advisor.Level(), 1)),
            .isArrowVisible = advisors_.Upgrades().IsItemCanBeUpgraded(advisor),
            .isNew = markers_.IsNewMarkerVisible(advisor),
            .clickAction = [this, params = ItemUpgradeWindowParams{advisor.Key()}] {
                scene_.Start(navigator_.Show<HubAdvisorUpgradeWindow>(params));
            }};
}

ICurrencyContainerController& HubAcademyWindowControllerLogic::HubBars() { return bars_; }

HubAcademyWindow::HubAcademyWindow(Node& view, const Services& services, HubAdvisorFeature& advisors,
                                   HubAcademyWindowControllerLogic& logic)
    : HubBuildingWindow(view, services, services.buildings.academy,
                        {.headerKey = "hub_academy_window_header", .sound = "fire"}),
      advisors_(advisors),
      logic_(logic) {}

void HubAcademyWindow::OnShow() { node.Find<ScrollView>("AdvisorsPanel").ScrollTo(1.f, 0.5f); }

void HubAcademyWindow::UpdateVisual() {
    node.Find<InventoryWindowItemsPanel>("AdvisorsPanel").Redraw(advisors_, [this](InventoryItem& advisor) {
        return logic_.CreateCardWindowData(advisor);
    });
    const auto& academy = services.buildings.academy;
    const int cap = academy.GetCurrentAdvisorMaxLevel(), next = academy.GetNextAdvisorMaxLevel();
    const auto capText = [](int level) { return fmt::format("{} {}", Localized(Keys::LEVEL_MAX), level); };
    node.Find("AdvisorCaps").SetActive(!academy.IsMaxLevel());
    node.Find<Text>("CurrentCap").Set(capText(cap));
    node.Find<Text>("NextCap").Set(capText(next));
    for (auto* name : {"NextCap", "CapArrow"}) node.Find(name).SetActive(cap != next);
    HubBuildingWindow::UpdateVisual();
}

}  // namespace mapwright
