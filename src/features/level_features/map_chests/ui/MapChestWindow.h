#pragma once
#include "features/level_features/map_chests/MapChestFeature.h"
#include "shell/ui/Window.h"

namespace mapwright {

class RewardedAds;

// Shows what a chest on the map holds, with one button that claims it. If the player closes the window, that counts as
// `ChestChoice::Declined`; if anything else closes it, the chest stays.
class MapChestWindow : public Window {
public:
    MapChestWindow(Node& view, MapChestFeature& chests, RewardedAds& ads, Scope& scene)
        : Window(view), chests_(chests), ads_(ads), scene_(scene) {}

    void SetData(const MapChestData& chest) { chest_ = chest; }
    static MapChestData Sample() { return {{}, MapChestType::Reward, 12'500, 10}; }

private:
    void OnCreate() override;
    void OnShow() override;
    void OnFocus() override;
    void OnCloseClick() override { Decide(ChestChoice::Declined); }
    void SetStartView();
    void Decide(ChestChoice choice);
    Flow<> ClaimForAd();

    MapChestFeature& chests_;
    RewardedAds& ads_;
    Scope& scene_;
    MapChestData chest_;
};

}  // namespace mapwright
