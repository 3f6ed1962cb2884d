#include "features/hub/advisors/ui/HubTownHallWindow.h"

#include "features/hub/HubTexts.h"
#include "features/hub/advisors/ui/AdvisorWindowAvatar.h"
#include "features/hub/advisors/ui/HubAdvisorSelectWindows.h"
#include "features/hub/advisors/ui/HubMinistryFlag.h"
#include "features/hub/ui/HubDoors.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

namespace Keys = Constants::Localization::Hub;

// --- What the next level needs or brings

void TownHallUpgradeInfoPanel::UpdateView() {
    bounce_.Stop();
    auto* upgrade = buildings_.townHall.NextUpgrade();
    const bool isBlocked = upgrade && upgrades_.TryGetBlockedBuilding(buildings_.townHall);
    const auto items = !upgrade    ? std::vector<Item>()
                       : isBlocked ? Requirements(*upgrade)
                                   : Openings(upgrade->nextLevel);
    node.SetActive(!items.empty());
    auto& header = node.Find<Text>("InfoHeader");
    header.SetKey(isBlocked ? Keys::REQUIRED_BUILDING_TO_UPGRADE : Keys::YOU_WILL_OPEN);
    header.style.color = Color::FromText(isBlocked ? "bad" : "ink").value();
    FillList(node.Find("Item"), items, [this](Node& row, const Item& item) { ShowItem(row, item); });
}

std::vector<TownHallUpgradeInfoPanel::Item> TownHallUpgradeInfoPanel::Requirements(
    const HubBuildngLevelSettings& upgrade) const {
    std::vector<Item> items;
    for (auto& needed : upgrade.blockBuildings)
        if (auto* building = buildings_.GetBuilding(needed.buildingGuid))
            items.push_back({building, needed.buildingLevel, &needed});
    return items;
}

std::vector<TownHallUpgradeInfoPanel::Item> TownHallUpgradeInfoPanel::Openings(int townHallLevel) const {
    std::vector<Item> items;
    for (auto& ministry : ministries_.MinistrySettings.ministrySettingsData)
        if (ministry.requiredTownhallLevelToOpen == townHallLevel) items.push_back({.ministry = &ministry});
    for (auto* building : buildings_.Buildings)
        if (building->settings.requiredTownhallLevelToOpen == townHallLevel) items.push_back({building});
    for (auto* building : buildings_.Buildings) {
        auto* next = building->NextUpgrade();
        auto waitsForIt = [&](auto& needed) {
            return needed.buildingGuid == buildings_.townHall.Id() && needed.buildingLevel == townHallLevel;
        };
        if (next && std::ranges::any_of(next->blockBuildings, waitsForIt))
            items.push_back({building, building->Level() + 1});
    }
    return items;
}

void TownHallUpgradeInfoPanel::ShowItem(Node& row, const Item& item) {
    row.Find<HubMinistryFlag>("Flag").UpdateVisuals(item.ministry);
    row.Find<Image>("Icon").Set(item.building ? item.building->Icon() : "");
    auto& caption = row.Find<Text>("Caption");
    if (item.ministry)
        caption.SetKey(item.ministry->localizationNameKey);
    else if (item.level > 0)
        caption.SetKey(Constants::Localization::Global::LEVEL_KEY, {std::to_string(item.level)});
    else
        caption.SetKey(Keys::NEW_BUILDING);
    const bool isMet = item.requirement && upgrades_.IsMet(*item.requirement);
    row.Find("Check").SetActive(isMet);
    row.Find("Go").SetActive(item.requirement && !isMet);
    if (!item.requirement) return;
    auto& building = *buildings_.GetBuilding(item.requirement->buildingGuid);
    StartOnClick(row.ActiveScope(), {&row.Find<Button>("Go")},
                 [this, &building] { return doors_.Open(building, HubDoors::Current::Closes, true); });
}

void TownHallUpgradeInfoPanel::ShowBounceAnimation() {
    constexpr Vec2 targetScale{1.1f, 1.1f};
    bounce_.Stop();
    auto& items = RowList::Of(node.Find("Item"));
    Sequence pulse(TweenSettings::endless);
    for (int index = 0; index < items.Count(); ++index) {
        auto& item = items.At(index);
        pulse.Then(Animate(item, item.place.scale, {1, 1}, targetScale, 0.5f))
            .Then(Animate(item, item.place.scale, {1, 1}, 0.5f));
    }
    bounce_ = pulse.Pause(0.5f);
}

// --- The window

HubTownHallWindow::HubTownHallWindow(Node& view, const Services& services, const HubMinistryService& ministries,
                                     HubAdvisorFeature& advisors, const BuildingSettingProvider& kinds,
                                     Navigator& navigator, Anchors& anchors)
    : HubBuildingWindow(view, services, services.buildings.townHall,
                        {.headerKey = Keys::TOWN_HALL_HEADER, .sound = "fountain"}),
      ministries_(ministries),
      advisors_(advisors),
      kinds_(kinds),
      navigator_(navigator),
      anchors_(anchors) {}

void HubTownHallWindow::SetData(const Data& data) {
    neededToExpandUpgradePanel = data.neededToExpandUpgradePanel;
    ministryToScroll_ = data.ministryToScroll;
}

void HubTownHallWindow::OnShow() {
    for (auto& ministry : ministries_.MinistrySettings.ministrySettingsData)
        shownAdvisors_[ministry.guid] = advisors_.MinistryAdvisorAppointmentService.AdvisorAt(ministry.guid);
}

void HubTownHallWindow::OnFocus() {
    HubBuildingWindow::OnFocus();
    if (!ministryToScroll_) return;
    scrolling_ = shown.Start(ScrollToMinistry(*ministryToScroll_));
    ministryToScroll_.reset();
}

void HubTownHallWindow::UpdateVisual() {
    InfoPanel().UpdateView();
    HubBuildingWindow::UpdateVisual();
    auto& cards =
        FillList(node.Find("Ministry"), ministries_.MinistrySettings.ministrySettingsData,
                 [this](Node& card, const HubMinistrySettingsData& ministry) { ShowMinistry(card, ministry); });
    if (cards.Count() > 0) cards.At(0).LifeScope().Add(anchors_.Add("hub_first_ministry", cards.At(0)));
}

std::function<void()> HubTownHallWindow::UpgradeBlockedAction() {
    return [this] { FooterInfoPanel().ShowPanel(); };
}

void HubTownHallWindow::RedrawExpanded() {
    neededToExpandUpgradePanel = true;
    UpdateVisual();
}

// --- Its ministries

void HubTownHallWindow::ShowMinistry(Node& card, const HubMinistrySettingsData& ministry) {
    card.Find<Text>("Name").SetKey(ministry.localizationNameKey);
    card.Find<HubMinistryFlag>("Flag").UpdateVisuals(&ministry);
    card.Find<Image>("Background").Set(ministry.ministryBackground);
    std::vector<std::string> pictures;
    for (auto kind : ministry.buildingTitle)
        if (auto* building = kinds_.GetByGuid(kind)) pictures.push_back(building->buildingImage);
    FillList(card.Find("Building"), pictures,
             [](Node& picture, const std::string& address) { picture.Find<Image>("Picture").Set(address); });

    const bool isOpen = ministries_.IsOpen(ministry);
    card.Find("Closed").SetActive(!isOpen);
    card.Find<Text>("Closed/Reason")
        .SetKey(Keys::HUB_TOWN_HALL_MINISTRY_LOCK, {std::to_string(ministry.requiredTownhallLevelToOpen)});
    ShowAdvisor(card, ministry);
    StartOnClick(focused, {&card.Get<Button>()}, [this, id = ministry.guid] { return OnMinistryClick(id); });
}

void HubTownHallWindow::ShowAdvisor(Node& card, const HubMinistrySettingsData& ministry) {
    const bool isOpen = ministries_.IsOpen(ministry);
    auto* advisor = isOpen ? ministries_.AdvisorIn(ministry) : nullptr;
    card.Find("Invitation").SetActive(!advisor && isOpen);
    card.Find<Badge>("Call").SetActive(!advisor && isOpen && ministries_.HasAvailableAdvisor());
    auto& avatar = card.Find<AdvisorWindowAvatar>("Advisor");
    avatar.node.SetActive(advisor != nullptr);
    if (advisor)
        avatar.Show({.advisor = advisor,
                     .bonus = advisors_.BonusInMinistry(*advisor, ministry.guid),
                     .hasMarker = advisors_.HasBetterAdvisorForMinistry(*advisor),
                     .ministry = ministries_.MinistrySettings.GetData(advisors_.MinistryOf(*advisor))});
    ShowChange(card, ministry, advisor);
}

// Arrows show whether the ministry's buildings earn more or less than when the ministry was last drawn.
void HubTownHallWindow::ShowChange(Node& card, const HubMinistrySettingsData& ministry, const InventoryItem* advisor) {
    const auto now = advisor ? advisor->Key() : ResourceId();
    const auto before = std::exchange(shownAdvisors_[ministry.guid], now);
    if (now == before) return;
    auto bonusOf = [&](ResourceId key) {
        auto* worker = advisors_.TryGetItemByKey(key);
        return worker ? advisors_.BonusInMinistry(*worker, ministry.guid) : 1;
    };
    const float change = bonusOf(now) - bonusOf(before);
    if (change == 0) return;
    auto& buildings = RowList::Of(card.Find("Building"));
    for (int index = 0; index < buildings.Count(); ++index) {
        auto& arrow = buildings.At(index).Find(change > 0 ? "Rise" : "Fall");
        arrow.SetActive(true);
        const float way = change > 0 ? 60 : -60;
        Animate(arrow, arrow.place.position, {0, -way / 2}, {0, way / 2}, 1.2f);
        Animate(arrow, arrow.alpha, 1, 0, 0.4f, {.delay = 0.8f});
    }
}

Flow<> HubTownHallWindow::OnMinistryClick(std::string ministryId) {
    auto& ministry = *ministries_.MinistrySettings.GetData(ministryId);
    if (!ministries_.IsOpen(ministry)) co_return FooterInfoPanel().ShowPanel();
    co_await navigator_.ShowWindow<HubAdvisorSelectWindow>(ministryId);
}

Flow<> HubTownHallWindow::ScrollToMinistry(KeptText ministryId) {
    auto& ministries = ministries_.MinistrySettings.ministrySettingsData;
    const auto sought = std::ranges::find(ministries, ministryId, &HubMinistrySettingsData::guid);
    auto* card = sought == ministries.end()
                     ? nullptr
                     : &RowList::Of(node.Find("Ministry")).At(static_cast<int>(sought - ministries.begin()));
    return ScrollToRow(node.Find<ScrollView>("Ministries"), card, node.Find("ScrollTarget"));
}

}  // namespace mapwright
