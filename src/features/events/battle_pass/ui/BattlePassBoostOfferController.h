#pragma once
#include "features/events/battle_pass/BattlePassEvent.h"

namespace mapwright {

class FreeScreen;
class LeftHudController;
class Navigator;
struct RuntimeVariables;

// Offers the boost while it is off: with a button among the offers, and when the pass's window closes.
class BattlePassBoostOfferController {
public:
    BattlePassBoostOfferController(BattlePassEvent& event, const ActiveBattlePassState& state,
                                   const CoinBattlePass& coins, const BattlePassInfo& info, OfferController& offers,
                                   LeftHudController& leftHud, Navigator& navigator, FreeScreen& screen,
                                   RuntimeVariables& runtime, Scope& scene);

private:
    bool IsBoostOnSale() const { return state_.IsRunning() && !coins_.IsBoostEnabled(); }
    void AddBoostOfferButton();
    Flow<> OfferAfterPassWindow();
    Flow<> ShowBoostWindow();

    const ActiveBattlePassState& state_;
    const CoinBattlePass& coins_;
    const BattlePassInfo& info_;
    OfferController& offers_;
    LeftHudController& leftHud_;
    Navigator& navigator_;
    FreeScreen& screen_;
    RuntimeVariables& runtime_;
    Scope scope_;
};

}  // namespace mapwright
