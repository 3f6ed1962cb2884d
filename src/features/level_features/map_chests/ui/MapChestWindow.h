#pragma once
#include "features/level_features/map_chests/MapChestFeature.h"
#include "shell/ui/Window.h"

namespace mapwright {

class AdsService;
class HintPopupService;
class IAnalyticsService;
class SkipTicketFeature;

// What a chest of the map holds, and the one button that claims it. A player who closes the window has decided too; if
// anything else closes it, the chest stays.
class MapChestWindow : public Window {
public:
    MapChestWindow(Node& view, MapChestFeature& chests, AdsService& ads, const SkipTicketFeature& tickets,
                   IAnalyticsService* analytics, HintPopupService& hints, Scope& scene);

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
    AdsService& ads_;
    const SkipTicketFeature& tickets_;
    IAnalyticsService* analytics_;
    HintPopupService& hints_;
    Scope& scene_;
    MapChestData chest_;
};

}  // namespace mapwright
