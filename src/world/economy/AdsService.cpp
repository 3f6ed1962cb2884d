#include "world/economy/AdsService.h"

#include "engine/flow/Loop.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/core/texts/HintTexts.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/SaveService.h"
#include "services/wrapper/IAdsManager.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/GpmService.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/SkipTicketFeature.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

constexpr int secondsForInterstitial = 10, secondsForRewarded = 35;
constexpr std::string_view ticket = Constants::UserResource::SKIP_TICKET;

// By the end of the frame, the code that asked for the ad has granted its reward.
Flow<> CommitWithReward(SaveService& saves) {
    co_await EndOfFrame();
    saves.Commit();
}

}  // namespace

AdsService::AdsService(const Services& services) : services_(services) {
    auto& signals = services_.signals;
    scope_.Add(services_.ads.OnInterstitialClose.Connect([this] { FinishInterstitial(); }));
    scope_.Add(services_.ads.OnRewardedStateClose.Connect([this](bool isComplete) { FinishRewarded(isComplete); }));
    scope_.Add(signals.Get<WithdrawCurrencySignal>().Connect([this](const WithdrawCurrencySignal& spent) {
        if (spent.storage.Resource() == ticket) services_.gameState.CountRewardedAd();
    }));
    // Counts every ad that was granted, including those that a debug build grants without showing them.
    scope_.Add(signals.Get<InterstitialShowSignal>().Connect([this](const InterstitialShowSignal& ad) {
        if (ad.result) ++services_.gameState->interOnLevelCount;
    }));
    scope_.Add(signals.Get<RewardedAdShowSignal>().Connect([this](const RewardedAdShowSignal& ad) {
        if (ad.result) services_.gameState.CountRewardedAd();
    }));
    scope_.Add(services_.gameState.NoAdsChanged.Connect([this] { ApplyNoAds(); }));
    if (services_.gameState->isNoAds) ApplyNoAds();
}

void AdsService::ApplyNoAds() {
    SetBannerEnable(!services_.gameState->isNoAds);
    services_.ads.IsInterstitialEnable = !services_.gameState->isNoAds;
    services_.ads.ShowBanner();
    AdsSwitched.Raise();
}

void AdsService::SetBannerEnable(bool isEnabled) {
    services_.ads.SetBannerEnable(isEnabled && services_.config.isBannerEnabled == 1);
}

void AdsService::StartOnMap(Map& map, const MapRules& rules, TryUnlockSectorCommand& sectors) {
    // Connected before WaitForFirstHexes, so that the hex that switches ads on isn't followed by one itself.
    scope_.Add(services_.signals.Get<MapOpenTileSignal>().Connect([this](const MapOpenTileSignal& opened) {
        if (opened.previousOwner.empty()) scope_.Start(Offer(Constants::AdsPlacements::TILE_OPEN_INTERSTITIAL));
    }));
    scope_.Add(services_.signals.Get<UpgradeBuildingSignal>().Connect(
        [this](const UpgradeBuildingSignal& upgrade) { scope_.Start(OfferAfterUpgrade(upgrade.building)); }));
    sectors.showInterstitial = [this](std::string_view placement) { return OfferInNewSector(placement); };
    ApplyNoAds();
    if (rules.hexesWithoutAds > 0) WaitForFirstHexes(map, rules.hexesWithoutAds);
}

Flow<> AdsService::Offer(KeptText placement) { co_await ShowInterstitial(placement); }

// If no ad is ready, the features learn of the new sector at once, not after the player's look at it.
Flow<> AdsService::OfferInNewSector(KeptText placement) {
    if (!services_.thisRun.isDebugBuild && IsInterstitialReady(placement)) co_await awaitQuietMoment();
    co_await ShowInterstitial(placement);
}

Flow<> AdsService::OfferAfterUpgrade(const Building& building) {
    co_await ShowInterstitial(Constants::AdsPlacements::HOUSE_UPGRADE_INTERSTITIAL);
    services_.signals.Get<StartUpgradeEffectSignal>().Raise({building});
}

void AdsService::WaitForFirstHexes(Map& map, int firstHexes) {
    if (services_.gameState->isNoAds || !services_.gameState->isAdsDisableOnStarted) return;
    SetBannerEnable(false);
    services_.ads.IsInterstitialEnable = false;
    scope_.Add(services_.signals.Get<MapOpenTileSignal>().Connect([this, &map, firstHexes] {
        if (!services_.gameState->isAdsDisableOnStarted || map.OpenCount() < firstHexes) return;
        services_.gameState->isAdsDisableOnStarted = false;
        ApplyNoAds();
    }));
}

bool AdsService::HasTicket() const { return services_.tickets.HasAtLeastOneTicket(); }

bool AdsService::IsRewardedAvailable(std::string_view placement) const {
    return services_.ads.IsRewardedAvailable(placement) || HasTicket();
}

Flow<bool> AdsService::ShowRewarded(KeptText placement, std::function<void()> onUnavailable) {
    if (isRewardedShown_) co_return false;
    if (HasTicket()) {
        scope_.Start(CommitWithReward(services_.saves));
        co_return services_.wallet.Pay(services_.wallet.Check({ticket, 1}), placement).IsDone();
    }
    if (services_.thisRun.isDebugBuild) {
        services_.signals.Get<RewardedAdShowSignal>().Raise({true});
        co_return true;
    }
    if (!services_.ads.IsRewardedAvailable(placement)) {
        if (onUnavailable) onUnavailable();
        co_return false;
    }
    OneShot<bool> closed;
    auto closing = services_.ads.OnRewardedStateClose.Connect([&](bool isComplete) { closed.Complete(isComplete); });
    isRewardedShown_ = true;
    services_.ads.ShowRewardedVideo(placement);
    co_return co_await closed;
}

std::string_view AdsService::WhyNoReward() const {
    return HasTicket() ? Refusal::NotMeant : Constants::Localization::Hint::ADS_NOT_AVAILABLE;
}

Flow<bool> AdsService::ShowInterstitial(KeptText placement) {
    if (services_.thisRun.isDebugBuild) {
        services_.signals.Get<InterstitialShowSignal>().Raise({true});
        co_return true;
    }
    auto& ads = services_.ads;
    OneShot<> closed;
    auto closing = ads.OnInterstitialClose.Connect([&] { closed.Complete(); });
    const bool isShown = IsInterstitialReady(placement) && mayInterrupt(placement) && ads.ShowInterstitial(placement);
    if (isShown)
        co_await closed;
    else
        services_.signals.Get<InterstitialShowSignal>().Raise({false});
    co_return isShown;
}

bool AdsService::HasPlayedEnough() const {
    return services_.gameState->FinishedLevels() >= services_.config.levelsBeforeInterstitials &&
           services_.gameState.notes->secondsOnLevelCount / 60 >= services_.config.minutesBeforeInterstitials;
}

bool AdsService::IsInterstitialReady(std::string_view placement) const {
    return HasPlayedEnough() && services_.ads.IsInterstitialEnable && services_.ads.IsInterstitialAvailable(placement);
}

// The next two functions pay even if the code that asked for the ad is gone by now.
void AdsService::FinishInterstitial() {
    Pay(secondsForInterstitial, Constants::Analytics::Income::INTERSTITIAL_AD);
    services_.signals.Get<InterstitialShowSignal>().Raise({true});
}

void AdsService::FinishRewarded(bool isComplete) {
    isRewardedShown_ = false;
    if (isComplete) Pay(secondsForRewarded, Constants::Analytics::Income::REWARDED_AD);
    services_.signals.Get<RewardedAdShowSignal>().Raise({isComplete});
    if (isComplete) scope_.Start(CommitWithReward(services_.saves));
}

void AdsService::Pay(int secondsOfIncome, std::string_view source) {
    const auto perSecond = static_cast<float>(services_.gpm.Gpm()) / 60;
    services_.wallet.TryAccrue(
        {services_.wallet.Coin().Resource(), Truncate(perSecond * static_cast<float>(secondsOfIncome))}, source);
}

}  // namespace mapwright
