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
    bool result;  // false when there was none
};
// The ad after an upgrade is over, or there was none: the player sees the building again.
struct StartUpgradeEffectSignal {
    const Building& building;
};
struct RewardedAdShowSignal {
    bool result;  // whether it was watched to its end
};

// The one place where the game asks for advertisements. A player who owns a skip ticket pays with it, gets the reward
// at once and sees no ad. Each ad that was watched also pays some seconds of the player's income.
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
    Flow<bool> ShowRewarded(KeptText placement, std::function<void()> tellUnavailable = {});
    // Why ShowRewarded granted nothing, for a hint. A player who still has a ticket didn't mean to spend it.
    std::string_view WhyNoReward() const;
    bool IsRewardedShown() const { return isRewardedShown_; }
    // Returns true if an ad was shown and closed.
    Flow<bool> ShowInterstitial(KeptText placement);
    // Asked only when an interstitial could be shown.
    std::function<bool(std::string_view placement)> mayInterrupt = [](std::string_view) { return true; };
    // Lets the player look at a new region before the ad that follows its purchase.
    std::function<Flow<>()> awaitQuietMoment = []() -> Flow<> { co_return; };

    void SetBannerEnable(bool isEnabled);
    Event<> AdsSwitched;  // ads are on or off now; the banner may have appeared
    // From now on ads follow what the player does on the map, as often as their provider allows. On the main map a new
    // player sees none before they have some land.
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
