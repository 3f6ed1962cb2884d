#pragma once
#include "features/level_features/map_coins/MapCoinsFeature.h"

namespace mapwright {

class CtDataLayer;
struct CtRuntimeVariables;

struct CtMapCoinSettings : MapCoinsSettings {
    float minCoefficient = 0.5f, maxCoefficient = 2.5f;  // of a minute's income
    float coinStealTime = 5;                             // seconds that the player has before the bots come

    void Fields(auto& field) {
        MapCoinsSettings::Fields(field);
        field("minCoefficient", minCoefficient);
        field("maxCoefficient", maxCoefficient);
        field("coinStealTime", coinStealTime);
    }
};

// Lays one coin for every owner with a free hex. The player may collect all of them.
class CtMapCoinRules : public IMapCoinRules {
public:
    CtMapCoinRules(const CtMapCoinSettings& settings, const Map& map) : settings_(settings), map_(map) {}

    bool AreOnTime() const override { return true; }
    std::vector<std::vector<Hex>> GroupHexes(const std::vector<Hex>& free) override;
    float CalculateAward(float gpm) override;

private:
    const CtMapCoinSettings& settings_;
    const Map& map_;
};

// Lets the bots steal some of the coins, or none, a while after they were laid. The value of stolen coins goes to
// contestants in the ranking.
class CtMapCoinThieves {
public:
    CtMapCoinThieves(const CtMapCoinSettings& settings, MapCoinsFeature& coins, CtDataLayer& event,
                     const CtRuntimeVariables& runtime);

    void Tick();

private:
    void CalculateCoinStealAmount();
    void StealMapCoins();

    const CtMapCoinSettings& settings_;
    MapCoinsFeature& coins_;
    CtDataLayer& event_;
    const CtRuntimeVariables& runtime_;
    int coinsToStealCount_ = 0;
    double secondsToSteal_ = 0;
    Connection creationAttempted_;
};

}  // namespace mapwright
