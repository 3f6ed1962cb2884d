#pragma once
#include "features/goals/GoalService.h"

namespace mapwright {

class AdsService;

// The player has a goal completed for him, for crystals or for an ad. It is finished and paid in the same step; one
// that has reached its target meanwhile costs nothing.
class GoalSkip {
public:
    static constexpr Amount GEM_PRICE = 50;

    GoalSkip(GoalService& goals, WalletService& wallet, AdsService& ads, const KwoWrapperGameConfig& config)
        : chain_(goals.Chain()), wallet_(wallet), ads_(ads), config_(config) {}

    bool IsEnabled() const;
    Refusal Check(const GoalItem& goal) const;  // with the price in crystals
    Refusal TrySkipForCrystals(GoalItem& goal);
    // Tells whether it finished the goal. Start it in the scope of the window that offers it.
    Flow<bool> SkipForAd(std::shared_ptr<GoalItem> goal, std::function<void()> tellUnavailable);

    Event<> Skipping;  // it is paid for, and the goal is completed next

private:
    bool CanSkip(const GoalItem& goal) const { return IsEnabled() && chain_.IsRunning(goal); }
    void Finish(GoalItem& goal);

    GoalChain& chain_;
    WalletService& wallet_;
    AdsService& ads_;
    const KwoWrapperGameConfig& config_;
};

}  // namespace mapwright
