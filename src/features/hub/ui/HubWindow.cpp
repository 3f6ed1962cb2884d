#include "features/hub/ui/HubWindow.h"

#include "features/hub/HubTexts.h"
#include "features/hub/ui/HubDoors.h"
#include "features/hub/ui/HubMineWindows.h"
#include "features/hub/ui/HubNotificationService.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/ISettingsWindow.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void HubWindow::OnShow() {
    FitVillage();
    shown.Add(node.GetStage().ScreenChanged.Connect([this] { FitVillage(); }));
    node.alpha = 0;
    arriving_ = Animate(node, node.alpha, 1, 0.25f);
}

// Scales the village to fill the space between the bars above and the buttons below.
void HubWindow::FitVillage() {
    constexpr float heightOfButtons = 460;
    auto& village = node.Find("Village");
    const Vec2 room = node.Size() - Vec2{0, heightOfButtons};
    const float scale = std::min(room.x / village.Size().x, room.y / village.Size().y);
    village.place.scale = {scale, scale};
}

void HubWindow::OnFocus() {
    for (auto* building : services_.buildings.Buildings) Follow(*building);
    for (auto* mine : services_.buildings.Mines) {
        focused.Add(
            CellOf(*mine).Find<Button>("Bubble").Clicked.Connect([this, mine] { OnMineResourceObjectClicked(*mine); }));
        SetMiningResource(*mine);
    }
    StartOnClick(focused, {&node.Find<Button>("Settings")},
                 [this] { return services_.navigator.Show<ISettingsWindow>(); });
    focused.Add(services_.upgrades.UpgradeTick.Connect(
        [this](HubBuilding& building, std::int64_t secondsLeft) { UpdateTimer(building, secondsLeft); }));
    focused.Add(services_.upgrades.UpgradeCompleted.Connect([this] {
        for (auto* building : services_.buildings.Buildings) SetupParameter(*building);
        for (auto* mine : services_.buildings.Mines) SetMiningResource(*mine);
    }));
    focused.Add(services_.news.OnNotificationsUpdate.Connect([this] {
        for (auto* building : services_.buildings.Buildings) UpdateMarkers(*building);
    }));
    focused.Add(
        services_.mines.OnStorageUpdated.Connect([this](const HubMineBuilding& mine) { SetMiningResource(mine); }));
}

void HubWindow::Follow(HubBuilding& building) {
    SetupParameter(building);
    StartOnClick(focused, {&CellOf(building).Find<Button>("Go")}, [this, &building] { return Enter(building); });
}

Flow<> HubWindow::Enter(const HubBuilding& building) {
    if (!services_.buildings.IsBuildingLocked(building))
        co_await services_.doors.Open(building, HubDoors::Current::IsHidden);
}

void HubWindow::SetupParameter(const HubBuilding& building) {
    auto& cell = CellOf(building);
    SetLock(cell, building);
    UpdateMarkers(building);
    cell.Find("Scaffold").SetActive(building.data.isUpgrade);
    cell.Find("Timer").SetActive(building.data.isUpgrade);
    UpdateTimer(building, services_.buildings.GetRemainingUpgradeTime(building));
}

void HubWindow::UpdateMarkers(const HubBuilding& building) {
    auto& cell = CellOf(building);
    cell.Find("UpgradeArrow")
        .SetActive(!services_.buildings.IsBuildingLocked(building) && services_.upgrades.CanUpgrade(building));
    cell.Find<Badge>("Marker").SetActive(services_.news.IsBuildingNotificatorActive(building));
}

void HubWindow::SetLock(Node& cell, const HubBuilding& building) {
    const bool isLocked = services_.buildings.IsBuildingLocked(building);
    auto& look = cell.Find<Image>("Picture").style;
    look.grey = isLocked;
    look.tint = Color::FromText(isLocked ? "#CAD6EC" : "white").value();
    cell.Find("Lock").SetActive(isLocked);
    cell.Find("Name").SetActive(!isLocked);
    if (auto* effects = cell.TryFind("Effects")) effects->SetActive(!isLocked);
    if (isLocked)
        cell.Find<Text>("Lock/Reason")
            .SetKey(Constants::Localization::Hub::REQUIRED_BUILDING_LEVEL,
                    {Localized(services_.buildings.townHall.NameKey()),
                     std::to_string(building.settings.requiredTownhallLevelToOpen)});
}

// When the upgrade ends, the last text stays until the building shows its new level.
void HubWindow::UpdateTimer(const HubBuilding& building, std::int64_t secondsLeft) {
    if (secondsLeft > 0) CellOf(building).Find<Text>("Timer/Time").Set(ToTimeWithWords(secondsLeft));
}

void HubWindow::SetMiningResource(const HubMineBuilding& mine) {
    CellOf(mine).Find<HubMainWindowMineResourceObject>("Bubble").SetData(services_.mines.GetPriceAward(mine), mine);
}

void HubWindow::OnMineResourceObjectClicked(const HubMineBuilding& mine) {
    const auto place = CellOf(mine).Find("Bubble").StagePoint();
    const auto award = services_.mines.Collect(mine);
    if (award.amount > 0) services_.flights.FlyFrom(place, award.currency);
}

}  // namespace mapwright
