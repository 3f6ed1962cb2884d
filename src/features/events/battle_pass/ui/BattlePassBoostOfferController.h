#pragma once
#include "features/events/battle_pass/BattlePassEvent.h"

namespace mapwright {

class FreeScreen;
class LeftHudController;
class Navigator;
struct RuntimeVariables;

// Offers the boost while it is off and enough of the pass is left: with a button among the offers, and when the pass's
// window closes.
class BattlePassBoostOfferController {
public:
    struct Services {
        BattlePassEvent& event;
        const ActiveBattlePassState& state;
        const CoinBattlePass& coins;
        const BattlePassInfo& info;
        OfferController& offers;
        LeftHudController& leftHud;
        Navigator& navigator;
        FreeScreen& screen;
        RuntimeVariables& runtime;
        Scope& scene;
    };
    explicit BattlePassBoostOfferController(const Services& services);

private:
    bool IsBoostOnSale() const { return services_.state.IsBoostWorthBuying() && !services_.coins.IsBoostEnabled(); }
    void AddBoostOfferButton();
    Flow<> OfferAfterPassWindow();
    Flow<> ShowBoostWindow();

    const Services services_;
    Scope scope_;
};

}  // namespace mapwright
