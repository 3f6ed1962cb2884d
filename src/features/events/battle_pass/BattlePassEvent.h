#pragma once
#include "features/events/IRuntimeEvent.h"
#include "features/events/battle_pass/ActiveBattlePassState.h"
#include "features/events/battle_pass/CoinBattlePass.h"

namespace mapwright {

class IntervalTickService;
class OfferController;
class Signals;

// The pass as a timed event. For each period it sets up the state and the coins, applies purchases, and switches the
// boost on and off.
class BattlePassEvent : public IRuntimeEvent {
public:
    BattlePassEvent(BattlePassInfo& info, ActiveBattlePassState& state, CoinBattlePass& coins, OfferController& offers,
                    Signals& signals, IntervalTickService& ticks);

    std::string_view Id() const override { return BattlePassConstants::EVENT_ID; }
    void Initialize() override;
    void Start() override;
    void Resume() override;
    void Finish() override;
    bool TakeBackEnd(bool hasNextBegun) override;
    void Dispose() override;

    // Starts a new pass in place of the running one, for the rest of its period.
    void DebugForceStartBattlePass();

    Event<> StateChange;  // a pass has started or resumed

private:
    bool IsPassLeftUnfinished() const;
    void StartNewPass();
    void OnOfferPurchased(std::string_view offerId);
    void FollowBoost();

    BattlePassInfo& info_;
    ActiveBattlePassState& state_;
    CoinBattlePass& coins_;
    OfferController& offers_;
    Signals& signals_;
    IntervalTickService& ticks_;
    Scope period_;
    bool wasBoostWorthBuying_ = false;
};

}  // namespace mapwright
