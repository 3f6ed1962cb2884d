#pragma once
#include "features/level_features/investor/InvestorInfo.h"

namespace mapwright {

class Files;
class GpmService;
class InventoryFeature;
class PriceIncrementDataLayer;
struct KwoWrapperGameConfig;

// The offers of the main map's investor: coins that depend on the income, crystals or stars, and with luck some extra
// crystals. Two items make him more generous.
class InvestorOffers {
public:
    InvestorOffers(const KwoWrapperGameConfig& config, const Files& files, const GpmService& gpm,
                   const PriceIncrementDataLayer& increments, InventoryFeature& inventory);

    const InvestorInfo& Info() const { return info_; }
    InvestorRewardData ActivateRewards(const InvestorRewardInfo& entry);

private:
    Amount CalculateCoinReward(float minutesOfIncome, float bonus);
    void TryAddBonusCrystals(InvestorRewardData& offer);
    float BonusOf(std::string_view itemType) const;

    const KwoWrapperGameConfig& config_;
    const GpmService& gpm_;
    const PriceIncrementDataLayer& increments_;
    InventoryFeature& inventory_;
    const InvestorInfo info_;
    Amount previousCountCoinsReward_ = -1;
};

}  // namespace mapwright
