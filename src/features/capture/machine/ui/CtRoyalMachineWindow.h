#pragma once
#include "features/capture/machine/RoyalMachine.h"
#include "shell/ui/Window.h"

namespace mapwright {

class Haptics;
class IAudioService;
class Navigator;
class ResourceSettingsProvider;
struct UiHierarchyProvider;

// The window of the royal machine. It only shows rolls whose rewards the player already has. Until a roll has ended,
// the whole screen ignores touches.
class CtRoyalMachineWindow : public Window {
public:
    struct Services {
        RoyalMachine& machine;
        RewardService& rewards;
        WalletService& wallet;
        const ResourceSettingsProvider& resources;
        const UiHierarchyProvider& interface;
        Navigator& navigator;
        IAudioService& audio;
        Haptics& haptics;
    };
    CtRoyalMachineWindow(Node& view, const Services& services) : Window(view), services_(services) {}

private:
    void OnShow() override;
    void OnFocus() override;

    void SelectMode(RoyalMachineRollMode mode);
    void UpdateRollText();
    void SetTopRewardText();

    Flow<> RollButtonClick();
    Flow<> Roll(RoyalMachineRoll roll);
    Tween PressRollButtonAnimation();
    Flow<> RollAnimation(const RoyalMachineSymbols& symbols);
    Flow<> RewardAnimation(const RewardData& reward);
    Flow<> HideReward();

    const Services services_;
    RoyalMachineRollMode selectedRollMode_ = RoyalMachineRollMode::X1;
};

}  // namespace mapwright
