#pragma once
#include "world/economy/PriceIncrementDataLayer.h"

namespace mapwright {

class CtDataLayer;
class Files;

// The factors that scale the event's prices, rewards and targets to the player's progress in the main game at the start
// of the run.
class CtPriceIncrementDataLayer : public PriceIncrementDataLayer {
public:
    CtPriceIncrementDataLayer(const KwoWrapperGameConfig& config, const Files& files, const CtDataLayer& event);

    float GetRoyalMachineMinValueStepPriceIncrement() const { return ownFactors_.royalMachineMinValue; }
    float GetBattlePassStageProgress() const { return ownFactors_.battlePassStageProgress; }

private:
    struct Factors {
        PriceIncrementData shared;
        float royalMachineMinValue = 1, battlePassStageProgress = 1;
    };
    explicit CtPriceIncrementDataLayer(const Factors& factors)
        : PriceIncrementDataLayer(factors.shared), ownFactors_(factors) {}
    static Factors Calculate(const KwoWrapperGameConfig& config, const Files& files, const CtDataLayer& event);

    Factors ownFactors_;
};

}  // namespace mapwright
