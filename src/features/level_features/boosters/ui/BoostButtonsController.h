#pragma once
#include "engine/flow/Signals.h"
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"
#include "features/level_features/boosters/BoosterFeature.h"
#include "shell/ui/RewardedAds.h"

namespace mapwright {

class GuideStatus;
class Haptics;
class IAudioService;
class LocalizationManager;
class X2EffectWorld;
struct UiHierarchyProvider;

// The boosters' panel in the HUD: one button, which offers the two boosters in turn, and a bar for each booster that
// runs. A lesson finds the panel as `HudRows::BOOSTERS`, and its button as `HudAnchors::SPEED_BOOST`.
class BoostButtonsController : public Component {
public:
    struct Services {
        BoosterFeature& boosters;
        GuideStatus& guides;
        RewardedAds& ads;
        Signals& signals;
        IAudioService& audio;
        Haptics& haptics;
        UiHierarchyProvider& interface;
        LocalizationManager& localization;
    };
    BoostButtonsController(Node& owner, const Services& services);
    void Fields(RecordFields&) {}

    // Call this once; the panel may still be hidden.
    void Initialize();

private:
    // A booster and its part of the panel.
    struct Side {
        const Booster& booster;
        std::string_view name;  // its nodes are called this plus "Button" and "Bar"
        std::string_view placement, sound, labelKey, effectKey;
        int activationCount = 0;  // how many a full bar stands for
        Color color = {};
        Tween pulse = {};
        bool isLowTimeActive = false;
    };
    Node& ButtonOf(const Side& side) const;
    Node& BarOf(const Side& side) const;

    Flow<> Activate(Side& side);
    void StartBooster(Side& side);
    void OnSecondPassed(Side& side);

    bool IsFree() const;
    void SetBoostText();
    void OfferButton(const Side& side);
    void OfferButtonAfter(const Side& side);
    void UpdateState();
    void UpdateBoosterVisual(const Side& side);
    void StartPulse(Side& side);
    void EndPulse(Side& side);

    const Services services_;
    X2EffectWorld& effect_;
    Side speed_, income_;
};

}  // namespace mapwright
