#include "features/enemies/ui/RepairBuildingPopup.h"

#include "features/enemies/EnemiesTexts.h"
#include "features/enemies/ui/StepProgressBarProvider.h"
#include "services/core/ids/ResourceIds.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

Color GetConditionColor(int stage) {
    constexpr Color orange{0.92f, 0.498f, 0, 1}, red{0.88f, 0.207f, 0.24f, 1}, black{0, 0, 0, 1};
    return stage == 1 ? orange : stage == 2 ? red : black;
}

}  // namespace

RepairBuildingPopup::RepairBuildingPopup(BuildingDestructionInfo& destruction, const BuildingPopup& popup,
                                         PopupsController& popups, HintPopupService& hints)
    : destruction_(destruction), popups_(popups), hints_(hints) {
    // If a building catches fire while its usual popup is open, this popup replaces it.
    damaged_ = destruction.BuildingDamaged.Connect([this, &popup](Building& building) {
        if (popup.Shown() != &building || !IsShownFor(building)) return;
        if (view_) return FillDamageInfo(*view_, building);
        popups_.Hide();
        popups_.ShowPopupForBuilding(building);
    });
}

bool RepairBuildingPopup::IsShownFor(const Building& building) const { return building.isDamaged; }

void RepairBuildingPopup::Show(Node& view, Building& building, Scope& shown) {
    view_ = view;
    view.Find<Text>("DamagedName").SetKey(building.data->localizationNameKey);
    FillDamageInfo(view, building);
    auto& button = view.Find<Button>("RepairButton");
    shown.Add(button.Clicked.Connect([this, &building, &button] { Repair(building, button.node); }));
}

void RepairBuildingPopup::FillDamageInfo(Node& view, const Building& building) const {
    const auto damage = destruction_.DestructionOf(building);
    const float condition = destruction_.GetBuildingCondition(building);
    auto& bar = view.Find<StepProgressBarProvider>("Condition");
    bar.steps = damage.stageCount;
    bar.filling.fill = GetConditionColor(damage.stage);
    bar.SetFillAmount(condition, Fill::AtOnce);
    auto& percent = view.Find<Text>("Percent");
    percent.Set(fmt::format("{:.0f}%", condition * 100));
    percent.style.color = bar.filling.fill;

    const auto price = fmt::format("{} {}", Constants::Icons::COIN, ToKFormat(damage.repairPrice));
    view.Find("RepairButton").Find<Text>("Label").SetKey(Constants::Localization::Repair::REPAIR_LABEL, {price});
}

void RepairBuildingPopup::Update(Node& view, const Building& building) {
    view.Find<Shape>("RepairButton").muted = !destruction_.HasEnoughResourcesForRepair(building);
}

void RepairBuildingPopup::Repair(Building& building, Node& button) {
    const auto refusal = destruction_.TryRepairBuilding(building);
    if (refusal == Refusal::NotEnoughCurrency) hints_.Show(refusal.reason, button);
    if (refusal.IsDone()) popups_.Hide();
}

}  // namespace mapwright
