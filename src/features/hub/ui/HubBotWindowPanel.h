#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"
#include "features/hub/HubBuildingUpgradeService.h"

namespace mapwright {

class Button;
class HubDoors;
class Navigator;
class RewardedAds;
class Text;

// A short notice of the building that must be upgraded first. A tap on it leads to the town hall.
class LevelUpBlockedPanel : public Component {
public:
    LevelUpBlockedPanel(Node& owner, HubBuildingService& buildings) : Component(owner), buildings_(buildings) {}
    void Fields(RecordFields&) {}

    void Show(const HubBuildingBlockLevelSettings& requirement);
    void Hide();

private:
    HubBuildingService& buildings_;
    Sequence showSequence_;
};

// The lower edge of a building's window: back, and all about its upgrade. That is bought, waited for and skipped here.
class HubBotWindowPanel : public Component {
public:
    HubBotWindowPanel(Node& owner, HubBuildingUpgradeService& upgrades, const HubBuildingService& buildings,
                      WalletService& wallet, const GuideStatus& guides, RewardedAds& ads, HubDoors& doors,
                      Navigator& navigator);
    void Fields(RecordFields&) {}

    // While the scope lives it follows the building. What happens at a tap while another building blocks the upgrade
    // may be given; else a notice tells.
    void Follow(Scope& focused, HubBuilding& building, std::function<void()> buildingUpgradeBlocked = {});
    void UpdateView();

    Button& ExpandButton();

private:
    void ShowRunningUpgrade();
    void ShowNextUpgrade(const HubBuildngLevelSettings& upgrade);
    void UpdateTimer(std::int64_t secondsLeft);
    void UpdateCrystalSkipButton();
    void ShowPrice(Text& text, const PriceAward& price) const;
    Flow<> OnUpgradeClick();
    Flow<> OnSkipForCrystalsClick();

    HubBuildingUpgradeService& upgrades_;
    const HubBuildingService& buildings_;
    WalletService& wallet_;
    const GuideStatus& guides_;
    RewardedAds& ads_;
    HubDoors& doors_;
    Navigator& navigator_;
    HubBuilding* building_ = nullptr;
    std::function<void()> buildingUpgradeBlocked_;
};

}  // namespace mapwright
