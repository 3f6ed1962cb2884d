#pragma once
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "shell/overlays/IPopupSection.h"

namespace mapwright {

class GuideStatus;
class Navigator;

// Shows, in the popup of a mine or a factory, how many upgrades of its goods are bought, and leads to the next one.
class PopupSoftUpgradesButton : public IPopupSection {
public:
    PopupSoftUpgradesButton(const SoftUpgradesService& upgrades, const GuideStatus& guides, Navigator& navigator,
                            Scope& scene)
        : upgrades_(upgrades), guides_(guides), navigator_(navigator), scene_(scene) {}

    PopupSectionLayout Layout() const override { return {"PopupSoftUpgradesButton", PopupPlace::Shortcuts, 1}; }
    bool IsShownFor(const Building& building) const override;
    void Show(Node& view, Building& building, Scope& shown) override;
    void Update(Node& view, const Building& building) override;

private:
    Flow<> OpenWindow(ResourceId goods);

    const SoftUpgradesService& upgrades_;
    const GuideStatus& guides_;
    Navigator& navigator_;
    Scope& scene_;
};

}  // namespace mapwright
