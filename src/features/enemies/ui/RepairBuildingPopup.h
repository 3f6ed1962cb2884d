#pragma once
#include "features/enemies/BuildingDestructionInfo.h"
#include "shell/overlays/IPopupSection.h"

namespace mapwright {

class BuildingPopup;
class HintPopupService;
class PopupsController;

// The only content of a damaged building's popup: its condition, and the button that repairs it.
class RepairBuildingPopup : public IPopupSection {
public:
    RepairBuildingPopup(BuildingDestructionInfo& destruction, const BuildingPopup& popup, PopupsController& popups,
                        HintPopupService& hints);

    PopupSectionLayout Layout() const override { return {"RepairBuildingPopup", PopupPlace::Alone}; }
    bool IsShownFor(const Building& building) const override;
    void Show(Node& view, Building& building, Scope& shown) override;
    void Update(Node& view, const Building& building) override;

private:
    void FillDamageInfo(Node& view, const Building& building) const;
    void Repair(Building& building, Node& button);

    BuildingDestructionInfo& destruction_;
    PopupsController& popups_;
    HintPopupService& hints_;
    Handle<Node> view_;  // while it shows
    Connection damaged_;
};

}  // namespace mapwright
