#include "features/hub/advisors/ui/AdvisorSelectWindow.h"

#include "features/hub/advisors/ui/AdvisorSelectConfirmationWindow.h"
#include "features/hub/advisors/ui/HubAdvisorUpgradeWindow.h"
#include "shell/ui/SecondTaps.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

std::vector<InventoryItem*> AdvisorSelectWindow::InOrder() const {
    std::vector<InventoryItem*> inOrder;
    for (auto& advisor : advisors.Items()) inOrder.push_back(&advisor);
    std::ranges::stable_sort(inOrder, {}, [](auto* advisor) {
        return std::tuple(!advisor->Exists(), !advisor->IsReceived(), ToWeight(advisor->settings.itemRarity));
    });
    return inOrder;
}

AdvisorWindowAvatar* AdvisorSelectWindow::FirstUnlockedAvatar() const {
    const auto found = std::ranges::find_if(avatars_, [](auto* avatar) { return avatar->Advisor().Exists(); });
    return found == avatars_.end() ? nullptr : *found;
}

AdvisorWindowAvatar* AdvisorSelectWindow::FirstAvailableUnlockedAvatar() const {
    const auto found = std::ranges::find_if(
        avatars_, [](auto* avatar) { return avatar->Advisor().Exists() && avatar->IsAvailable(); });
    return found == avatars_.end() ? nullptr : *found;
}

Flow<> AdvisorSelectWindow::ShowUpgradeOf(const InventoryItem& advisor) {
    return services.navigator.Show<HubAdvisorUpgradeWindow>(ItemUpgradeWindowParams{advisor.Key()});
}

void AdvisorSelectWindow::OnShow() { node.Find<ScrollView>("Advisors").ScrollTo(1.f, 0.5f); }

void AdvisorSelectWindow::OnFocus() {
    avatars_.clear();
    FillList(node.Find("Advisor"), InOrder(), [this](Node& row, InventoryItem* advisor) {
        avatars_.push_back(&row.Get<AdvisorWindowAvatar>());
        row.LifeScope().Add(row.Get<Button>().Clicked.Connect([this, advisor, &row] {
            focused.Start(IgnoreHastyTaps(row));  // the second half of a double tap would take the choice back
            if (advisor->Exists()) return OnAdvisorClicked(*advisor);
            shown.Start(ShowUpgradeOf(*advisor));
        }));
        ShowAvatar(*avatars_.back(), *advisor);
    });
    Redraw();
}

void AdvisorSelectWindow::ShowAvatar(AdvisorWindowAvatar& avatar, const InventoryItem& advisor) const {
    auto look = LookOf(advisor);
    if (!advisor.Exists() && advisor.IsReceived()) {
        look.isLocked = look.isFaded = false;
        look.hasMarker = advisors.Upgrades().IsItemCanBeUpgraded(advisor);
    }
    avatar.Show(look);
}

void AdvisorSelectWindow::Redraw() {
    for (auto* avatar : avatars_) ShowAvatar(*avatar, avatar->Advisor());
    auto* target = FirstAvailableUnlockedAvatar();
    if (!target) target = FirstUnlockedAvatar();
    anchor_ = target ? services.anchors.Add("advisor_to_appoint", target->node) : Connection();
}

bool AdvisorBuildingSelectWindow::TakesAdvisor() const {
    auto* building = services.map.Find(building_);
    return building && roster_.Takes(*building);
}

void AdvisorBuildingSelectWindow::OnFocus() {
    if (!TakesAdvisor()) return Close();
    AdvisorSelectWindow::OnFocus();
}

AdvisorWindowAvatar::Look AdvisorBuildingSelectWindow::LookOf(const InventoryItem& advisor) const {
    auto* chosen = roster_.AdvisorAt(building_);
    const bool isUsed = roster_.appointments.PlaceOf(advisor.Key()).has_value();
    const float bonus = advisor.CalculateBonusForLevel(std::max(advisor.Level(), 1));
    return {.advisor = &advisor,
            .bonus = bonus,
            .isLocked = !advisor.Exists(),
            .isSelected = chosen == &advisor,
            .isFaded = !advisor.Exists() || isUsed,
            .isUsed = isUsed,
            .hasMarker = advisor.Exists() && !isUsed && chosen && bonus > chosen->CurrentMultiplierBonus(),
            .coin = roster_.coin};
}

void AdvisorBuildingSelectWindow::OnAdvisorClicked(const InventoryItem& advisor) {
    if (!TakesAdvisor()) return Close();
    const auto key = advisor.Key();
    const auto workplace = roster_.appointments.PlaceOf(key);
    if (!workplace || *workplace == building_) {
        roster_.appointments.Appoint(building_, workplace ? ResourceId() : key);
        return Redraw();
    }
    const auto move = [this, key] {
        if (TakesAdvisor()) roster_.appointments.Appoint(building_, key);
        OnMoved();
    };
    shown.Start(services.navigator.Show<AdvisorSelectConfirmationWindow>(
        AdvisorMove{key, {.building = *workplace}, {.building = building_}, move, shown.Alive(), roster_.coin}));
}

}  // namespace mapwright
