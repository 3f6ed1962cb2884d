#include "features/hub/advisors/ui/PopupAdvisorSections.h"

#include "features/hub/advisors/ui/AdvisorSelectWindow.h"
#include "features/hub/advisors/ui/HubMinistryFlag.h"
#include "features/hub/ui/HubDoors.h"
#include "services/core/catalogues/ColorSettings.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/core/texts/NumberText.h"
#include "shell/overlays/OverlaysTexts.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

bool PopupAdvisorButton::IsShownFor(const Building& building) const {
    return roster_.IsOpen() && roster_.Takes(building);
}

void PopupAdvisorButton::Show(Node& view, Building& building, Scope& shown) {
    shown.Add(view.Get<Button>().Clicked.Connect(
        [this, id = building.id] { scene_.Start(navigator_.Show<AdvisorBuildingSelectWindow>(id)); }));
}

void PopupAdvisorButton::Update(Node& view, const Building& building) {
    auto* advisor = roster_.AdvisorAt(building.id);
    view.Find("Worker").SetActive(advisor != nullptr);
    view.Find("Nobody").SetActive(!advisor);
    view.Find("Marker").SetActive(advisor ? roster_.HasBetterAdvisor(*advisor) : roster_.HasAvailableAdvisor());
    view.Find<Text>("Bonus").Set(
        fmt::format("{}  {}", roster_.coin, advisor ? advisor->GetBonusText(advisor->CurrentMultiplierBonus()) : "x1"));
    if (!advisor) return;
    view.Find<Shape>("Frame").style.fill = ColorSettings::GetRarityHeaderColor(advisor->settings.itemRarity);
    view.Find<Image>("Picture").Set(advisor->settings.TryGetSmallIcon());
    view.Find<Text>("Name").SetKey(advisor->settings.localizationTitleKey);
    view.Find<Text>("Level").SetKey(Constants::Localization::Inventory::UPGRADE_LVL_INFINITE,
                                    {std::to_string(advisor->Level())});
}

bool PopupMinistryButton::IsShownFor(const Building& building) const {
    return advisors_.IsOpen() && IsProducer(building.Type()) && guides_.IsGuideComplete(SOFT_UPGRADES_GUIDE) &&
           ministries_.TryGetMinistryDataForBuilding(building);
}

void PopupMinistryButton::Show(Node& view, Building& building, Scope& shown) {
    auto* ministry = ministries_.TryGetMinistryDataForBuilding(building);
    view.Find<HubMinistryFlag>("Flag").UpdateVisuals(ministry);
    shown.Add(view.Get<Button>().Clicked.Connect([=, this] { scene_.Start(doors_.OpenTownHallAt(ministry->guid)); }));
}

void PopupMinistryButton::Update(Node& view, const Building& building) {
    auto& ministry = *ministries_.TryGetMinistryDataForBuilding(building);
    const bool isOpen = ministries_.IsOpen(ministry);
    const float bonus = ministries_.GetBonusForBuilding(building);
    view.Find<HubMinistryFlag>("Flag").SetMuted(!isOpen);
    view.Find<Text>("Bonus").Set(fmt::format("x{}{}", ToDecimalText(bonus, 7), roster_.coin));
    for (auto [name, isShown] : {std::pair{"Bonus", bonus > 1},
                                 {"Check", bonus > 1},
                                 {"NotFound", isOpen && bonus <= 1},
                                 {"NotActive", !isOpen},
                                 {"Caption", !isOpen || bonus > 1},
                                 {"Marker", isOpen && CanBeImproved(ministry)}})
        view.Find(name).SetActive(isShown);
}

bool PopupMinistryButton::CanBeImproved(const HubMinistrySettingsData& ministry) const {
    auto* advisor = ministries_.AdvisorIn(ministry);
    return advisor ? advisors_.Upgrades().IsItemCanBeUpgraded(*advisor) : ministries_.HasAvailableAdvisor();
}

}  // namespace mapwright
