#include "features/hub/ui/HubFooterInfoPanel.h"

#include "features/hub/HubTexts.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

namespace Keys = Constants::Localization::Hub;

void HubFooterInfoPanel::Fields(RecordFields& field) {
    field("canHide", canHide);
    field("tellsOfNext", tellsOfNext);
}

void HubFooterInfoPanel::Follow(Scope& focused, Button& expandButton) {
    expandButton_ = &expandButton;
    focused.Add(expandButton.Clicked.Connect([this] { OnOpenAnimation(); }));
    focused.Add(node.Find<Button>("HideBackground").Clicked.Connect([this] { OnOpenAnimation(); }));
}

void HubFooterInfoPanel::SetupDynamicData(const HubBuilding& building, bool neededToExpandPanel) {
    infoPanelTween_.Stop();
    SetExpanded(!canHide);
    Fold(canHide ? 1 : 0);
    expandButton_->node.SetActive(canHide && !(tellsOfNext && building.IsMaxLevel()));
    SetNextLevelPanel(building);
    if (neededToExpandPanel && canHide) ShowPanel();
}

// `part` is how far the panel is folded. At 1, only the strip with the levels is visible, however tall the rest is.
void HubFooterInfoPanel::Fold(float part) {
    auto& panel = node.Find("InfoPanel").place;
    panel.anchorMin.y = panel.anchorMax.y = panel.pivot.y = part;  // where it grows from
    panel.position.y = part * node.Find("LevelStrip").place.size.y;
}

void HubFooterInfoPanel::SetExpanded(bool isExpand) {
    isExpand_ = isExpand;
    node.Find("HideBackground").SetActive(canHide && isExpand);
    expandButton_->node.Find("Sign").place.rotation = isExpand ? 180 : 0;
}

void HubFooterInfoPanel::OnOpenAnimation() {
    infoPanelTween_.Stop();
    SetExpanded(!isExpand_);
    const float folded = isExpand_ ? 0 : 1;
    infoPanelTween_ =
        Animate(node, [this](float part) { Fold(part); }, 1 - folded, folded, 0.5f, {.ease = Ease::OutCubic});
}

void HubFooterInfoPanel::ShowPanel() {
    if (!isExpand_) OnOpenAnimation();
}

void HubFooterInfoPanel::SetNextLevelPanel(const HubBuilding& building) {
    const int level = buildings_.ShownLevel(building);
    const bool isMax = building.IsMaxLevel(), isUpgrading = building.data.isUpgrade;
    const bool isBlocked = !isMax && !isUpgrading && !upgrades_.CanUpgrade(building);
    auto& strip = node.Find("LevelStrip");
    strip.Find("Max").SetActive(isMax);
    strip.Find("Levels").SetActive(!isMax);
    strip.Find("Lock").SetActive(isBlocked);
    strip.Find<Shape>("Back").style.fill = Color::FromText(isBlocked ? "#4F4A74" : "#1A9F32").value();
    strip.Find<Shape>("Light").style.fill = Color::FromText(isBlocked ? "#6C6794" : "#5AB762").value();
    strip.Find("Light").SetActive(!isMax);
    strip.Find<Text>("Current").SetKey(Keys::CURRENT_LEVEL, {std::to_string(level)});
    strip.Find<Text>("Next").SetKey(Keys::NEXT_LEVEL, {std::to_string(level + 1)});
    SetArrowAnimation(isUpgrading && !isMax);
}

// The arrow sweeps over the strip for as long as the building is being upgraded.
void HubFooterInfoPanel::SetArrowAnimation(bool isRunning) {
    auto& arrow = node.Find("UpgradeArrow");
    arrow.SetActive(isRunning);
    upgradeAnimation_.Stop();
    if (!isRunning) return;
    const float width = node.Find("Light").Size().x;
    const float height = arrow.place.position.y;
    upgradeAnimation_ = Sequence(TweenSettings::endless)
                            .Then(Animate(arrow, arrow.place.position, {-width, height}, {width, height}, 2))
                            .Pause(1);
}

}  // namespace mapwright
