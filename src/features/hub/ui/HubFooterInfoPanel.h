#pragma once
#include "engine/flow/Tween.h"
#include "engine/widgets/Buttons.h"
#include "features/hub/HubBuildingUpgradeService.h"

namespace mapwright {

// The foldable foot of a building's window: its level and the next one, and below that, in "CustomData", what the
// building has to tell. A tap beside it folds it.
class HubFooterInfoPanel : public Component {
public:
    HubFooterInfoPanel(Node& owner, const HubBuildingService& buildings, const HubBuildingUpgradeService& upgrades)
        : Component(owner), buildings_(buildings), upgrades_(upgrades) {}
    void Fields(RecordFields& field);

    bool canHide = true;      // else it always stands unfolded
    bool tellsOfNext = true;  // only of what the next level brings, so at the top there is nothing to unfold

    // While the scope lives, taps fold and unfold it.
    void Follow(Scope& focused, Button& expandButton);
    // Without asking to unfold it, it is folded.
    void SetupDynamicData(const HubBuilding& building, bool neededToExpandPanel);

    void OnOpenAnimation();  // folds or unfolds it
    void ShowPanel();        // unfolds it

private:
    void SetNextLevelPanel(const HubBuilding& building);
    void SetArrowAnimation(bool isRunning);
    void SetExpanded(bool isExpand);
    void Fold(float part);

    const HubBuildingService& buildings_;
    const HubBuildingUpgradeService& upgrades_;
    Button* expandButton_ = nullptr;
    bool isExpand_ = false;
    Tween infoPanelTween_, upgradeAnimation_;
};

}  // namespace mapwright
