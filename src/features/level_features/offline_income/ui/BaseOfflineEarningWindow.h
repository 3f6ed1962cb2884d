#pragma once
#include "features/level_features/offline_income/OfflineIncomeService.h"
#include "shell/ui/Window.h"

namespace mapwright {

class FlyResourceController;
class RewardedAds;

// The services that the window of either map needs; the container provides them.
struct OfflineEarningServices {
    OfflineIncomeService& income;
    WalletService& wallet;
    RewardedAds& ads;
    FlyResourceController& flights;
    DeviceEvents& device;
};

// Tells players how long they were away and what they have earned. They claim the earnings as they are, also by closing
// the window or the game, or multiplied for an ad.
class BaseOfflineEarningWindow : public Window {
public:
    BaseOfflineEarningWindow(Node& view, OfflineEarningServices& services) : Window(view), services_(services) {}

    void SetData(OfflineEarningWindowData data) { earnings = data; }
    static OfflineEarningWindowData Sample();
    // Whether the window has anything to show.
    static bool IsWorthShowing(const OfflineEarningWindowData& earned) {
        return earned.coins >= minCoinsFromOfflineEarnings || earned.stars > 0;
    }

protected:
    static constexpr Amount minCoinsFromOfflineEarnings = 20;  // fewer aren't shown

    void OnShow() override;
    void OnHide() override;
    virtual float RewardedOfflineMultiplier() const { return services_.income.Config().offlineRewardMultiplier; }
    bool IsClaimed() const { return state_ == State::Claimed; }
    // Hides the bonuses, because the sums include them from now on.
    virtual void HideBonuses() {}
    // Gives up the earnings and closes the window.
    void Dismiss();

    OfflineEarningWindowData earnings;
    Amount bonusCoins = 0, bonusStars = 0;  // granted on top
    Scope unclaimed;                        // from showing to the claim, for listeners

private:
    enum class State { Open, AwaitingAd, Claimed };

    void OnCloseClick() override { OnClaimClick(); }

    void ShowTime();
    void ShowAmounts();
    void CountUp(Amount fromCoins, Amount toCoins, Amount fromStars, Amount toStars, float delay);
    void UpdateRewardedClaimButton();

    void OnClaimClick();
    Flow<> OnRewardClaimClick();
    void OnApplicationWantsToQuit();
    struct Reward {
        Amount coins, stars;
    };
    Reward AddReward(std::optional<float> multiplier);

    OfflineEarningServices& services_;
    State state_ = State::Open;
    Tween counting_;
};

}  // namespace mapwright
