#pragma once
#include "features/capture/machine/RoyalMachine.h"
#include "shell/ui/Window.h"

namespace mapwright {

class Haptics;
class IAudioService;
class Navigator;
class ResourceSettingsProvider;
struct UiHierarchyProvider;

// The royal machine before the player's eyes. It shows rolls that are paid already; until one has landed, nothing else
// on the screen takes a touch.
class CtRoyalMachineWindow : public Window {
public:
    CtRoyalMachineWindow(Node& view, RoyalMachine& machine, RewardService& rewards, WalletService& wallet,
                         const ResourceSettingsProvider& resources, const UiHierarchyProvider& interface,
                         Navigator& navigator, IAudioService& audio, Haptics& haptics);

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

    RoyalMachine& machine_;
    RewardService& rewards_;
    WalletService& wallet_;
    const ResourceSettingsProvider& resources_;
    const UiHierarchyProvider& interface_;
    Navigator& navigator_;
    IAudioService& audio_;
    Haptics& haptics_;
    RoyalMachineRollMode selectedRollMode_ = RoyalMachineRollMode::X1;
};

}  // namespace mapwright
