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

// The one place where the game asks for advertisements. Whoever owns a skip ticket gets the reward at once for it and
// sees no ad. For every ad that was watched the player gets some seconds of his income on top.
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
    // True when the reward is to be granted. While one is being shown, others are refused.
    Flow<bool> ShowRewarded(KeptText placement, std::function<void()> tellUnavailable = {});
    // Why it brought nothing, for a hint. Whoever still has a ticket didn't mean to spend it.
    std::string_view WhyNoReward() const;
    bool IsRewardedShown() const { return isRewardedShown_; }
    // True when one was shown and closed.
    Flow<bool> ShowInterstitial(KeptText placement);
    // Asked when one could be shown.
    std::function<bool(std::string_view placement)> mayInterrupt = [](std::string_view) { return true; };
    // The ad that follows on a new region comes after this.
    std::function<Flow<>()> awaitLook = []() -> Flow<> { co_return; };

    void SetBannerEnable(bool isEnabled);
    Event<> AdsSwitched;  // on or off; that may have brought the banner
    // From now on ads follow what the player does on the map, as often as their provider allows. On the main map a new
    // player sees none before he has some land.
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
