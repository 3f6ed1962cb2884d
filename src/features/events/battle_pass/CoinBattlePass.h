#pragma once
#include "engine/flow/Event.h"
#include "world/map/Hex.h"

namespace mapwright {

class ActiveBattlePassState;
class BattlePassAnalytics;
class BattlePassConfigProvider;
class MapCoinsFeature;
class RuntimeFeaturesComposer;

// Advances the pass by the coins that the player picks up on the map.
class CoinBattlePass {
public:
    CoinBattlePass(ActiveBattlePassState& state, const BattlePassConfigProvider& config,
                   const RuntimeFeaturesComposer& features, BattlePassAnalytics& analytics);

    void Initialize();
    void Dispose();  // also switches the boost off

    // While the boost is on, each collected coin counts several times, and coins that appear are worth more.
    bool IsBoostEnabled() const { return isBoostEnabled_; }
    void EnableBoost();
    void DisableBoost();

    Event<Hex, int> CoinCounted;  // where it lay, and the progress that it brought

private:
    int BoosterMultiplier() const;
    void OnCoinCollected(Hex hex);

    ActiveBattlePassState& state_;
    const BattlePassConfigProvider& config_;
    const RuntimeFeaturesComposer& features_;
    BattlePassAnalytics& analytics_;
    MapCoinsFeature* coinsFeature_ = nullptr;
    Connection collected_;
    bool isBoostEnabled_ = false;
};

}  // namespace mapwright
