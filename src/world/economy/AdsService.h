#pragma once
#include <functional>
#include <string_view>

#include "engine/flow/Scope.h"
#include "engine/flow/Signals.h"

namespace mapwright {

class GameStateDataLayer;
class GpmService;
class IAdsManager;
class Map;
class SaveService;
class SkipTicketFeature;
class TryUnlockSectorCommand;
class WalletService;
struct Building;
struct KwoWrapperGameConfig;
struct MapRules;
struct RuntimeVariables;

struct InterstitialShowSignal {
    bool result;  // false if no ad was shown
};
// Raised when the ad after an upgrade is over, or at once if there is none: the player sees the building again.
struct StartUpgradeEffectSignal {
    const Building& building;
};
struct RewardedAdShowSignal {
    bool result;  // whether it was watched to its end
};

// The only place where the game asks for full-screen ads. A player with a skip ticket pays with it instead of watching
// a rewarded ad, and gets the reward at once. Each ad that is watched also pays some seconds of the player's income.
class AdsService {
public:
    struct Services {
        IAdsManager& ads;
        WalletService& wallet;
        GameStateDataLayer& gameState;
        const GpmService& gpm;
        const SkipTicketFeature& tickets;
        Signals& signals;
        const KwoWrapperGameConfig& config;
        SaveService& saves;
        const RuntimeVariables& thisRun;
    };
    explicit AdsService(const Services& services);

    bool IsRewardedAvailable(std::string_view placement) const;
    // Returns true if the reward is to be granted. While one ad is being shown, others are refused.
    Flow<bool> ShowRewarded(KeptText placement, std::function<void()> onUnavailable = {});
    // Returns why ShowRewarded granted nothing, as a hint for the player. A player who still has a ticket didn't mean
    // to spend it.
    std::string_view WhyNoReward() const;
    bool IsRewardedShown() const { return isRewardedShown_; }
    // Returns true if an ad was shown and closed.
    Flow<bool> ShowInterstitial(KeptText placement);
    // Called when an interstitial is ready; returning false holds it back.
    std::function<bool(std::string_view placement)> mayInterrupt = [](std::string_view) { return true; };
    // Lets the player look at a new region before the ad that follows its purchase.
    std::function<Flow<>()> awaitQuietMoment = []() -> Flow<> { co_return; };

    void SetBannerEnable(bool isEnabled);
    Event<> AdsSwitched;  // ads are on or off now; the banner may have appeared
    // From now on, the player's actions on the map are followed by ads, as often as the ad provider allows. On the main
    // map, new players see none until they have some land.
    void StartOnMap(Map& map, const MapRules& rules, TryUnlockSectorCommand& sectors);

private:
    void WaitForFirstHexes(Map& map, int firstHexes);
    Flow<> Offer(KeptText placement);
    Flow<> OfferInNewSector(KeptText placement);
    Flow<> OfferAfterUpgrade(const Building& building);
    bool HasTicket() const;
    bool HasPlayedEnough() const;
    bool IsInterstitialReady(std::string_view placement) const;
    void ApplyNoAds();
    void FinishInterstitial();
    void FinishRewarded(bool isComplete);
    void Pay(int secondsOfIncome, std::string_view source);

    const Services services_;
    bool isRewardedShown_ = false;
    Scope scope_;
};

}  // namespace mapwright
