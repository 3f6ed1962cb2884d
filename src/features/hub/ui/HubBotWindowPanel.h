#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"
#include "features/hub/HubBuildingUpgradeService.h"

namespace mapwright {

class Button;
class HubDoors;
class Navigator;
class RewardedAds;

// A short notice of what must happen before an upgrade. A tap on it leads to the town hall.
class LevelUpBlockedPanel : public Component {
public:
    explicit LevelUpBlockedPanel(Node& owner) : Component(owner) {}
    void Fields(RecordFields&) {}

    void Show(std::string_view textKey, std::vector<std::string> values = {});
    void Hide();

private:
    Sequence showSequence_;
};

// The panel at the lower edge of a building's window. It has the back button, and the player buys, follows and skips
// upgrades here.
class HubBotWindowPanel : public Component {
public:
    struct Services {
        HubBuildingUpgradeService& upgrades;
        HubBuildingService& buildings;
        WalletService& wallet;
        const GuideStatus& guides;
        RewardedAds& ads;
        HubDoors& doors;
        Navigator& navigator;
    };
    HubBotWindowPanel(Node& owner, const Services& services) : Component(owner), services_(services) {}
    void Fields(RecordFields&) {}

    // Follows the building's changes until the scope ends; call `UpdateView` to show it now. If another building blocks
    // the upgrade, a tap calls `buildingUpgradeBlocked` or, if that is empty, shows a notice of what is needed.
    void Follow(Scope& focused, HubBuilding& building, std::function<void()> buildingUpgradeBlocked = {});
    void UpdateView();

    Button& ExpandButton();

private:
    void ShowRunningUpgrade();
    void ShowNextUpgrade(const HubBuildngLevelSettings& upgrade);
    void UpdateTimer(std::int64_t secondsLeft);
    void UpdateCrystalSkipButton();
    void ShowPrice(Node& button, std::string_view label, const PriceAward& price) const;
    void TellWhatIsNeeded(const HubBuildingBlockLevelSettings& requirement);
    Flow<> OnUpgradeClick();
    Flow<> LeadToHammers();
    Flow<> OnSkipForCrystalsClick();

    const Services services_;
    HubBuilding* building_ = nullptr;
    std::function<void()> buildingUpgradeBlocked_;
};

}  // namespace mapwright
