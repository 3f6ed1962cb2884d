#pragma once
#include "features/goals/GoalService.h"

namespace mapwright {

class AdsService;

// Completes a goal for crystals or for an ad, and pays its reward in the same step. A goal that has reached its target
// in the meantime costs nothing.
class GoalSkip {
public:
    static constexpr Amount GEM_PRICE = 50;

    GoalSkip(GoalService& goals, WalletService& wallet, AdsService& ads, const KwoWrapperGameConfig& config)
        : chain_(goals.Chain()), wallet_(wallet), ads_(ads), config_(config) {}

    bool IsEnabled() const;
    Refusal Check(const GoalItem& goal) const;  // with the price in crystals
    Refusal TrySkipForCrystals(GoalItem& goal);
    // Returns whether the goal was finished. Start this in the scope of the window that offers the skip.
    Flow<bool> SkipForAd(std::shared_ptr<GoalItem> goal, std::function<void()> onUnavailable);

    Event<> Skipping;  // raised once the skip is paid for, just before the goal is completed

private:
    bool CanSkip(const GoalItem& goal) const { return IsEnabled() && chain_.IsRunning(goal); }
    void Finish(GoalItem& goal);

    GoalChain& chain_;
    WalletService& wallet_;
    AdsService& ads_;
    const KwoWrapperGameConfig& config_;
};

}  // namespace mapwright
