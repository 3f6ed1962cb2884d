#pragma once
#include "features/hub/HubMineGeneratorService.h"
#include "features/hub/ui/HubBuildingWindow.h"

namespace mapwright {

class FlyResourceController;

// Shows how much a mine holds, once that is worth collecting: over its building in the village, and in its window.
class HubMainWindowMineResourceObject : public Component {
public:
    using Component::Component;
    void Fields(RecordFields&) {}

    void SetData(const PriceAward& award, const HubMineBuilding& mine);
};

// The window of a mine. The two mines differ only in their looks.
class HubMineWindow : public HubBuildingWindow {
public:
    struct Services {
        const HubBuildingWindow::Services& frame;
        HubMineGeneratorService& mines;
        FlyResourceController& flights;
        IntervalTickService& ticks;
        Input& input;
    };

protected:
    HubMineWindow(Node& view, const Services& services, HubMineBuilding& mine, Look look);

private:
    void OnFocus() override;
    void UpdateVisual() override;
    void UpdateInfo();
    void UpdateProgress();
    void UpdateTimer();
    void Collect();

    const Services services_;
    HubMineBuilding& mine_;
};

class HubCrystalMineWindow : public HubMineWindow {
public:
    HubCrystalMineWindow(Node& view, const Services& services);
};

class HubElixirMineWindow : public HubMineWindow {
public:
    HubElixirMineWindow(Node& view, const Services& services);
};

}  // namespace mapwright
