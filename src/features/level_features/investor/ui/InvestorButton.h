#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"
#include "features/level_features/investor/InvestorFeature.h"

namespace mapwright {

class LocalizationManager;
class RewardedAds;

// The investor's button in the HUD: it pops in with his offer, pulses while he waits and shrinks away when he leaves.
class InvestorButton : public Component {
public:
    InvestorButton(Node& owner, InvestorFeature& investor, RewardedAds& ads, LocalizationManager& localization)
        : Component(owner), investor_(investor), ads_(ads), localization_(localization) {}
    void Fields(RecordFields& field);

    float animationDuration = 0.3f;

    // Call this once; from then on the button follows the investor.
    void Initialize();
    bool IsShown() const { return investor_.IsActive() || showing_.IsPlaying(); }

    void OnActivated() override;

private:
    void FillInformation(const InvestorRewardData& offer);
    void SetProgress();
    void PlayShowAnimation();
    void PlayHideAnimation();
    void AnimateTo(float presence);

    InvestorFeature& investor_;
    RewardedAds& ads_;
    LocalizationManager& localization_;
    Tween showing_, pulse_;
};

}  // namespace mapwright
