#include "features/hub/ui/HubTownHallWindow.h"

#include "features/hub/HubTexts.h"
#include "features/hub/ui/HubDoors.h"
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
    header.style.color = Color::FromText(isBlocked ? "warning" : "ink").value();
    FillList(node.Find("Item"), items, [this](Node& row, const Item& item) { ShowItem(row, item); });
}

std::vector<TownHallUpgradeInfoPanel::Item> TownHallUpgradeInfoPanel::Requirements(
    const HubBuildngLevelSettings& upgrade) const {
    std::vector<Item> items;
    for (auto& needed : upgrade.blockBuildings)
        if (auto* building = buildings_.GetBuilding(needed.buildingGuid))
            items.push_back({building->Icon(), needed.buildingLevel, &needed});
    return items;
}

std::vector<TownHallUpgradeInfoPanel::Item> TownHallUpgradeInfoPanel::Openings(int townHallLevel) const {
    std::vector<Item> items;
    for (auto* building : buildings_.Buildings)
        if (building->settings.requiredTownhallLevelToOpen == townHallLevel) items.push_back({building->Icon()});
    for (auto* building : buildings_.Buildings) {
        auto* next = building->NextUpgrade();
        auto waitsForIt = [&](auto& needed) {
            return needed.buildingGuid == buildings_.townHall.Id() && needed.buildingLevel == townHallLevel;
        };
        if (next && std::ranges::any_of(next->blockBuildings, waitsForIt))
            items.push_back({building->Icon(), building->Level() + 1});
    }
    return items;
}

void TownHallUpgradeInfoPanel::ShowItem(Node& row, const Item& item) {
    row.Find<Image>("Icon").Set(item.icon);
    auto& caption = row.Find<Text>("Caption");
    if (item.level > 0)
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
    constexpr Vec2 targetScale{1.25f, 1.25f};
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

HubTownHallWindow::HubTownHallWindow(Node& view, const Services& services)
    : HubBuildingWindow(view, services, services.buildings.townHall,
                        {.headerKey = Keys::TOWN_HALL_HEADER, .sound = "fountain"}) {}

void HubTownHallWindow::SetData(const Data& data) {
    neededToExpandUpgradePanel = data.neededToExpandUpgradePanel;
    ministryToScroll_ = data.ministryToScroll;
}

void HubTownHallWindow::UpdateVisual() {
    node.Find<TownHallUpgradeInfoPanel>("TownHallUpgradeInfoPanel").UpdateView();
    HubBuildingWindow::UpdateVisual();
}

std::function<void()> HubTownHallWindow::UpgradeBlockedAction() {
    return [this] { FooterInfoPanel().ShowPanel(); };
}

}  // namespace mapwright
