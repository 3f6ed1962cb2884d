#include "features/level_features/investor/InvestorFeature.h"

#include "engine/flow/Loop.h"
#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/persistence/SaveService.h"
#include "world/economy/Buildings.h"
#include "world/economy/WalletService.h"

namespace mapwright {

void InvestorFeature::Tick() {
    if (isKeptAway_) return;
    if (isActive_ && (remainingLife_ -= Loop::stepSeconds) < 0) Deactivate();
    if (!isActive_ && buildings_.now > lastDeactivatedTime_ + rules_.info.investorInterval && rules_.mayCome())
        ForceActivate();
}

const InvestorRewardInfo* InvestorFeature::NextInvestorRewardInfo() const {
    auto& rewards = rules_.info.rewardInfo;
    return rewards.empty() ? nullptr : &rewards[static_cast<std::size_t>(visits_) % rewards.size()];
}

void InvestorFeature::ForceActivate() {
    auto* next = NextInvestorRewardInfo();
    if (isActive_ || !next) return;
    isActive_ = true;
    remainingLife_ = TotalLifetime();
    current_ = rules_.makeOffer(*next);
    current_->visit = ++visits_;
    ActiveChanged.Raise();
}

void InvestorFeature::Deactivate() {
    lastDeactivatedTime_ = buildings_.now;
    isActive_ = false;
    ActiveChanged.Raise();
}

void InvestorFeature::EndVisit(const InvestorRewardData& offer) {
    if (isActive_ && current_->visit == offer.visit) Deactivate();
}

LambdaDisposable InvestorFeature::KeepAway() {
    const bool wasActive = isActive_;
    if (wasActive) Deactivate();
    isKeptAway_ = true;
    return LambdaDisposable([this, wasActive] {
        isKeptAway_ = false;
        if (wasActive) ForceActivate();
    });
}

Refusal InvestorFeature::Check(const InvestorRewardData& offer) const {
    if (offer.visit <= claimedVisit_) return Refusal::NotAvailable;
    if (offer.RewardInfo.isForAds) return Refusal::None;
    return wallet_.Check({Constants::UserResource::CRYSTAL, offer.RewardInfo.crystalPrice});
}

Refusal InvestorFeature::ClaimRewards(InvestorRewardData offer) {
    if (auto refusal = wallet_.Pay(Check(offer), Constants::Analytics::Withdraw::INVESTOR_CLAIM); refusal.IsRefused())
        return refusal;
    claimedVisit_ = offer.visit;
    for (auto& reward : offer.ActiveRewardsWithBonus) wallet_.TryAccrue(reward, rules_.source);
    EndVisit(offer);
    saves_.Commit();
    return Refusal::None;
}

}  // namespace mapwright
