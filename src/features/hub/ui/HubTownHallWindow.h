#pragma once
#include "features/hub/ui/HubBuildingWindow.h"

namespace mapwright {

// Lists what must stand before the town hall can grow, or else what its next level opens.
class TownHallUpgradeInfoPanel : public Component {
public:
    TownHallUpgradeInfoPanel(Node& owner, HubBuildingService& buildings, const HubBuildingUpgradeService& upgrades,
                             HubDoors& doors)
        : Component(owner), buildings_(buildings), upgrades_(upgrades), doors_(doors) {}
    void Fields(RecordFields&) {}

    void UpdateView();
    void ShowBounceAnimation();  // one item after the other, until it is drawn anew

private:
    struct Item {
        std::string icon;
        int level = 0;  // 0 for what is new
        const HubBuildingBlockLevelSettings* requirement = nullptr;
    };
    std::vector<Item> Requirements(const HubBuildngLevelSettings& upgrade) const;
    std::vector<Item> Openings(int townHallLevel) const;
    void ShowItem(Node& row, const Item& item);

    HubBuildingService& buildings_;
    const HubBuildingUpgradeService& upgrades_;
    HubDoors& doors_;
    Tween bounce_;
};

class HubTownHallWindow : public HubBuildingWindow {
public:
    struct Data {
        bool neededToExpandUpgradePanel = false;
        std::string ministryToScroll = {};
    };
    HubTownHallWindow(Node& view, const Services& services);

    void SetData(const Data& data);

private:
    void UpdateVisual() override;
    std::function<void()> UpgradeBlockedAction() override;

    std::string ministryToScroll_;
};

}  // namespace mapwright
