#pragma once
#include <string>
#include <vector>

#include "engine/data/Limits.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/resources/PriceAward.h"

namespace mapwright {

class Sieve;

struct InvestorRewardInfo {
    std::string rewardType;  // a readable id, like "currency_coins"
    float value = 0;         // for coins, minutes of income; otherwise the amount
    bool isForAds = false;   // otherwise it costs crystals
    int crystalPrice = 0;

    ResourceId Currency() const { return IdToGuidConverter::GetGuid(rewardType); }
    void Fields(auto& field) {
        field("rewardType", rewardType);
        field("value", value);
        field("isForAds", isForAds);
        field("crystalPrice", crystalPrice, countable);
    }
};

struct InvestorInfo {
    bool isInvestorDeactivatedOnClick = false;         // he leaves when his window loses the focus
    float investorLifetime = 0, investorInterval = 0;  // seconds that he stays, and that he stays away
    float crystalDropChance = 0;                       // part of the format, but an item sets the chance
    int minCrystalAmount = 0, maxCrystalAmount = 0;    // of the extra crystals
    int minCoinAmount = 0;
    std::vector<InvestorRewardInfo> rewardInfo;  // offered in turn

    void Sift(const Sieve& sieve);
    void Fields(auto& field) {
        field("isInvestorDeactivatedOnClick", isInvestorDeactivatedOnClick);
        field("investorLifetime", investorLifetime);
        field("investorInterval", investorInterval);
        field("crystalDropChance", crystalDropChance);
        field("minCrystalAmount", minCrystalAmount, countable);
        field("maxCrystalAmount", maxCrystalAmount, countable);
        field("minCoinAmount", minCoinAmount, countable);
        field("rewardInfo", rewardInfo);
    }
};

// The offer of one visit. It is fixed when the visit begins.
struct InvestorRewardData {
    InvestorRewardInfo RewardInfo;
    std::vector<PriceAward> ActiveRewardsWithBonus;  // the main reward, then extra crystals not already added to it
    float ActiveCoinBonus = 0;                       // the factor by which an item has raised the coins
    int ActiveCrystalBonus = 0;                      // the extra crystals
    int visit = 0;                                   // counts from 1
};

}  // namespace mapwright
