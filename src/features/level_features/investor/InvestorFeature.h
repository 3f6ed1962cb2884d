#pragma once
#include <optional>

#include "engine/base/LambdaDisposable.h"
#include "features/level_features/investor/InvestorInfo.h"
#include "services/core/lifecycle/Features.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class Buildings;
class SaveService;
class WalletService;

// Everything that differs between the investors of the two maps.
struct InvestorRules {
    InvestorInfo info;        // without rewards he never comes
    std::string_view source;  // under which his gifts are accrued
    std::function<bool()> mayCome = [] { return true; };
    std::function<InvestorRewardData(const InvestorRewardInfo&)> makeOffer;
    std::string adPlacement;
    bool isTakenAtOnce = false;  // a tap on him plays the ad, without a window
};

// The investor, who comes at intervals and offers one reward for a while, for an ad or for crystals. Nothing about him
// is saved.
class InvestorFeature : public IGameplayFeature {
public:
    InvestorFeature(const InvestorRules& rules, const Buildings& buildings, WalletService& wallet, SaveService& saves)
        : rules_(rules), buildings_(buildings), wallet_(wallet), saves_(saves) {}

    void Tick() override;

    bool IsActive() const { return isActive_; }
    float RemainingLife() const { return remainingLife_; }
    const InvestorRules& Rules() const { return rules_; }
    float TotalLifetime() const { return rules_.info.investorLifetime; }
    bool IsInvestorDeactivatedOnClick() const { return rules_.info.isInvestorDeactivatedOnClick; }
    // The offer of the current visit or the last one; nothing before the first visit.
    const std::optional<InvestorRewardData>& CurrentInvestorRewardData() const { return current_; }
    const InvestorRewardInfo* NextInvestorRewardInfo() const;  // nullptr when he has nothing to offer

    void ForceActivate();                            // he comes at once, unless he is already here
    void Deactivate();                               // he leaves, and the interval begins
    void EndVisit(const InvestorRewardData& offer);  // he leaves, unless the offer is from an earlier visit
    // Keeps the investor away while the result lives. If he had to leave for that, he comes back afterwards.
    LambdaDisposable KeepAway();

    // An offer that the player is looking at stays valid after the investor has left, but only for one claim. The
    // caller shows the ad.
    Refusal Check(const InvestorRewardData& offer) const;
    Refusal ClaimRewards(InvestorRewardData offer);

    Event<> ActiveChanged;  // after he has come, and after he has left

private:
    const InvestorRules& rules_;
    const Buildings& buildings_;  // their clock has run since the game was started
    WalletService& wallet_;
    SaveService& saves_;
    std::optional<InvestorRewardData> current_;
    bool isActive_ = false, isKeptAway_ = false;
    float remainingLife_ = 0;
    double lastDeactivatedTime_ = 0;
    int visits_ = 0, claimedVisit_ = 0;
};

}  // namespace mapwright
