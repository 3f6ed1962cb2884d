#include "features/level_features/investor/InvestorOffers.h"

#include "engine/base/Random.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/wrapper/ReadTunedOrShipped.h"
#include "world/economy/GpmService.h"
#include "world/economy/PriceIncrementDataLayer.h"

namespace mapwright {
namespace {

bool IsUsable(const InvestorInfo& info) { return !info.rewardInfo.empty(); }

}  // namespace

// Drops entries that give nothing: they would still cost the player an ad or crystals.
void InvestorInfo::Sift(const Sieve& sieve) {
    sieve.Keep("rewardInfo", rewardInfo, [](const InvestorRewardInfo& entry) {
        const auto kind = KindOf(entry.Currency());
        return kind == ResourceKind::Coin ||
               ((kind == ResourceKind::Crystal || kind == ResourceKind::Star) && RoundHalfEven(entry.value) > 0);
    });
}

InvestorOffers::InvestorOffers(const KwoWrapperGameConfig& config, const Files& files, const GpmService& gpm,
                               const PriceIncrementDataLayer& increments, InventoryFeature& inventory)
    : config_(config),
      gpm_(gpm),
      increments_(increments),
      inventory_(inventory),
      info_(ReadTunedOrShipped<InvestorInfo>(config, files, "investorInfoJson", IsUsable)) {}

InvestorRewardData InvestorOffers::ActivateRewards(const InvestorRewardInfo& entry) {
    InvestorRewardData offer{.RewardInfo = entry};
    PriceAward reward{entry.Currency(), RoundHalfEven(entry.value)};
    if (KindOf(reward.currency) == ResourceKind::Coin) {
        offer.ActiveCoinBonus = BonusOf(InventoryItemTypes::INVESTOR_MONEY_BONUS);
        reward.amount = CalculateCoinReward(entry.value, offer.ActiveCoinBonus);
    }
    offer.ActiveRewardsWithBonus.push_back(reward);
    TryAddBonusCrystals(offer);
    return offer;
}

Amount InvestorOffers::CalculateCoinReward(float minutesOfIncome, float bonus) {
    const Amount raw = RoundHalfEven(minutesOfIncome * static_cast<float>(gpm_.Gpm()));
    const Amount least = RoundHalfEven(increments_.GetInvestorMinValue() * static_cast<float>(info_.minCoinAmount));
    Amount amount = RoundHalfEven(bonus * static_cast<float>(std::max(raw, least)));
    if (previousCountCoinsReward_ > 0) {
        if (amount < previousCountCoinsReward_) {
            const auto lift = static_cast<float>(MultiplySaturated(amount, config_.investorNextMinDeltaPercent)) / 100;
            amount = RoundHalfEven(lift + static_cast<float>(amount));
        }
        // Whatever its name says, this setting is a plain factor.
        amount = std::min(amount, MultiplySaturated(previousCountCoinsReward_, config_.investorMaxDeltaPercent));
    }
    return previousCountCoinsReward_ = amount;
}

void InvestorOffers::TryAddBonusCrystals(InvestorRewardData& offer) {
    if (Random::Range(0.f, 1.f) > BonusOf(InventoryItemTypes::INVESTOR_CRYSTAL_CHANCE)) return;
    offer.ActiveCrystalBonus = RoundHalfEven<int>(
        Random::Range(static_cast<float>(info_.minCrystalAmount), static_cast<float>(info_.maxCrystalAmount)));
    auto& rewards = offer.ActiveRewardsWithBonus;
    if (KindOf(rewards.back().currency) != ResourceKind::Crystal) rewards.push_back({Constants::UserResource::CRYSTAL});
    rewards.back().amount = AddSaturated(rewards.back().amount, offer.ActiveCrystalBonus);
}

float InvestorOffers::BonusOf(std::string_view itemType) const {
    auto* item = inventory_.TryGetItemByType(itemType);
    return item ? item->CurrentMultiplierBonus() : 1;
}

}  // namespace mapwright
