#pragma once
#include "features/hub/HubMineGeneratorService.h"
#include "features/hub/ui/IHubWindow.h"
#include "shell/ui/FeedbackService.h"

namespace mapwright {

class FlyResourceController;
class HubDoors;
class HubNotificationService;

// The village itself, which opens over the map. Each building shows whether it is locked, being upgraded or has
// something for the player, and leads to its window. Lessons find a building as the anchor "hub_building_" followed by
// its id.
class HubWindow : public Window, public IHubWindow, public IDisableBuildingSound {
public:
    struct Services {
        HubBuildingService& buildings;
        HubBuildingUpgradeService& upgrades;
        HubMineGeneratorService& mines;
        HubNotificationService& news;
        HubDoors& doors;
        FlyResourceController& flights;
        Navigator& navigator;
    };
    HubWindow(Node& view, const Services& services) : Window(view), services_(services) {}

private:
    void OnShow() override;
    void OnFocus() override;
    void OnBlur() override { arriving_.Complete(); }

    void FitVillage();
    Node& CellOf(const HubBuilding& building) { return node.Find(building.Id()); }
    void Follow(HubBuilding& building);
    Flow<> Enter(const HubBuilding& building);
    void SetupParameter(const HubBuilding& building);
    void UpdateMarkers(const HubBuilding& building);
    void SetLock(Node& cell, const HubBuilding& building);
    void UpdateTimer(const HubBuilding& building, std::int64_t secondsLeft);
    void SetMiningResource(const HubMineBuilding& mine);
    void OnMineResourceObjectClicked(const HubMineBuilding& mine);

    const Services services_;
    Tween arriving_;
};

}  // namespace mapwright
