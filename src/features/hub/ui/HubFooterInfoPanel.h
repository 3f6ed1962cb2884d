#pragma once
#include "engine/flow/Tween.h"
#include "engine/widgets/Buttons.h"
#include "features/hub/HubBuildingUpgradeService.h"

namespace mapwright {

// The foldable footer of a building's window. It shows the current and the next level and, below them, the building's
// details in "CustomData". A tap outside folds it.
class HubFooterInfoPanel : public Component {
public:
    HubFooterInfoPanel(Node& owner, const HubBuildingService& buildings, const HubBuildingUpgradeService& upgrades)
        : Component(owner), buildings_(buildings), upgrades_(upgrades) {}
    void Fields(RecordFields& field);

    bool canHide = true;      // if false, it is always unfolded
    bool tellsOfNext = true;  // the details are only about the next level, so the top level has none

    // Lets taps fold and unfold the footer until the scope ends.
    void Follow(Scope& focused, Button& expandButton);
    // Shows the building's levels. The panel is folded afterwards, unless `neededToExpandPanel` is true.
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
