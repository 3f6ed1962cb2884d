#pragma once
#include "features/hub/advisors/HubMinistryService.h"
#include "features/hub/ui/HubBuildingWindow.h"
#include "features/hub/ui/IHubWindow.h"

namespace mapwright {

class Anchors;
class BuildingSettingProvider;

// Lists what the next upgrade of the town hall requires or, if nothing is missing, what it opens.
class TownHallUpgradeInfoPanel : public Component {
public:
    TownHallUpgradeInfoPanel(Node& owner, HubBuildingService& buildings, const HubBuildingUpgradeService& upgrades,
                             const HubMinistryService& ministries, HubDoors& doors)
        : Component(owner), buildings_(buildings), upgrades_(upgrades), ministries_(ministries), doors_(doors) {}
    void Fields(RecordFields&) {}

    void UpdateView();
    void ShowBounceAnimation();  // one item after the other, until the next redraw

private:
    struct Item {
        const HubBuilding* building = nullptr;
        int level = 0;  // 0 for a new building
        const HubBuildingBlockLevelSettings* requirement = nullptr;
        const HubMinistrySettingsData* ministry = nullptr;  // in place of a building
    };
    std::vector<Item> Requirements(const HubBuildngLevelSettings& upgrade) const;
    std::vector<Item> Openings(int townHallLevel) const;
    void ShowItem(Node& row, const Item& item);

    HubBuildingService& buildings_;
    const HubBuildingUpgradeService& upgrades_;
    const HubMinistryService& ministries_;
    HubDoors& doors_;
    Tween bounce_;
};

// The town hall's window: the ministries with their advisors. A tap on a ministry that is still closed unfolds the
// footer, which shows what the next level needs.
class HubTownHallWindow : public HubBuildingWindow, public IHubTownHallWindow {
public:
    HubTownHallWindow(Node& view, const Services& services, const HubMinistryService& ministries,
                      HubAdvisorFeature& advisors, const BuildingSettingProvider& kinds, Navigator& navigator,
                      Anchors& anchors);

    void SetData(const Data& data) override;

    // For lessons, which find the first ministry as the anchor "hub_first_ministry".
    bool IsScrolling() const { return !scrolling_.IsOver(); }
    void ShowBounceAnimation() { InfoPanel().ShowBounceAnimation(); }
    void RedrawExpanded();

private:
    void OnShow() override;
    void OnFocus() override;
    void UpdateVisual() override;
    std::function<void()> UpgradeBlockedAction() override;

    TownHallUpgradeInfoPanel& InfoPanel() { return node.Find<TownHallUpgradeInfoPanel>("TownHallUpgradeInfoPanel"); }
    void ShowMinistry(Node& card, const HubMinistrySettingsData& ministry);
    void ShowAdvisor(Node& card, const HubMinistrySettingsData& ministry);
    void ShowChange(Node& card, const HubMinistrySettingsData& ministry, const InventoryItem* advisor);
    Flow<> OnMinistryClick(std::string ministryId);
    Flow<> ScrollToMinistry(KeptText ministryId);

    const HubMinistryService& ministries_;
    HubAdvisorFeature& advisors_;
    const BuildingSettingProvider& kinds_;
    Navigator& navigator_;
    Anchors& anchors_;
    std::optional<std::string> ministryToScroll_;      // nothing once the window has scrolled
    std::map<std::string, ResourceId> shownAdvisors_;  // by their ministries
    RunningFlow scrolling_;
};

}  // namespace mapwright
