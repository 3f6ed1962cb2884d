#include "world/economy/AdsService.h"

#include "engine/flow/Loop.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/session/RuntimeVariables.h"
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

// By the end of the frame, whoever asked for the ad has granted its reward.
Flow<> CommitWithReward(SaveService& saves) {
    co_await EndOfFrame();
    saves.Commit();
}

}  // namespace

AdsService::AdsService(IAdsManager& ads, WalletService& wallet, GameStateDataLayer& gameState, const GpmService& gpm,
                       const SkipTicketFeature& tickets, Signals& signals, const KwoWrapperGameConfig& config,
                       SaveService& saves, const RuntimeVariables& thisRun)
    : ads_(ads),
      wallet_(wallet),
      gameState_(gameState),
      gpm_(gpm),
      tickets_(tickets),
      signals_(signals),
      config_(config),
      saves_(saves),
      thisRun_(thisRun) {
    scope_.Add(ads.OnInterstitialClose.Connect([this] { FinishInterstitial(); }));
    scope_.Add(ads.OnRewardedStateClose.Connect([this](bool isComplete) { FinishRewarded(isComplete); }));
    scope_.Add(signals.Get<WithdrawCurrencySignal>().Connect([this](const WithdrawCurrencySignal& spent) {
        if (spent.storage.Resource() == ticket) gameState_.CountRewardedAd();
    }));
    // Every ad counts that was granted, also those that a debug build grants without showing them.
    scope_.Add(signals.Get<InterstitialShowSignal>().Connect([this](const InterstitialShowSignal& ad) {
        if (ad.result) ++gameState_->interOnLevelCount;
    }));
    scope_.Add(signals.Get<RewardedAdShowSignal>().Connect([this](const RewardedAdShowSignal& ad) {
        if (ad.result) gameState_.CountRewardedAd();
    }));
    scope_.Add(gameState.NoAdsChanged.Connect([this] { ApplyNoAds(); }));
    if (gameState->isNoAds) ApplyNoAds();
}

void AdsService::ApplyNoAds() {
    SetBannerEnable(!gameState_->isNoAds);
    ads_.IsInterstitialEnable = !gameState_->isNoAds;
    ads_.ShowBanner();
    AdsSwitched.Raise();
}

void AdsService::SetBannerEnable(bool isEnabled) { ads_.SetBannerEnable(isEnabled && config_.isBannerEnabled == 1); }

void AdsService::StartOnMap(Map& map, const MapRules& rules, TryUnlockSectorCommand& sectors) {
    auto offer = [this] { scope_.Start(Offer(Constants::AdsPlacements::TILE_OPEN_INTERSTITIAL)); };
    if (rules.owners == HexOwners::PlayerOnly)
        // Before the first hexes are counted: the one that brings the ads shows none yet.
        scope_.Add(signals_.Get<MapOpenTileSignal>().Connect(offer));
    else
        scope_.Add(signals_.Get<CtMapOpenTileSignal>().Connect([offer](const CtMapOpenTileSignal& capture) {
            if (capture.owner == CtConstants::Global::PLAYER_ID && capture.previousOwner.empty()) offer();
        }));
    scope_.Add(signals_.Get<UpgradeBuildingSignal>().Connect(
        [this](const UpgradeBuildingSignal& upgrade) { scope_.Start(OfferAfterUpgrade(upgrade.building)); }));
    sectors.showInterstitial = [this](std::string_view placement) { return Offer(placement); };
    ApplyNoAds();
    if (rules.hexesWithoutAds > 0) WaitForFirstHexes(map, rules.hexesWithoutAds);
}

Flow<> AdsService::Offer(KeptText placement) { co_await ShowInterstitial(placement); }

Flow<> AdsService::OfferAfterUpgrade(const Building& building) {
    co_await ShowInterstitial(Constants::AdsPlacements::HOUSE_UPGRADE_INTERSTITIAL);
    signals_.Get<StartUpgradeEffectSignal>().Raise({building});
}

void AdsService::WaitForFirstHexes(Map& map, int firstHexes) {
    if (gameState_->isNoAds || !gameState_->isAdsDisableOnStarted) return;
    SetBannerEnable(false);
    ads_.IsInterstitialEnable = false;
    scope_.Add(signals_.Get<MapOpenTileSignal>().Connect([this, &map, firstHexes] {
        if (!gameState_->isAdsDisableOnStarted || map.OpenCount() < firstHexes) return;
        gameState_->isAdsDisableOnStarted = false;
        ApplyNoAds();
    }));
}

bool AdsService::HasTicket() const { return tickets_.HasAtLeastOneTicket(); }

bool AdsService::IsRewardedAvailable(std::string_view placement) const {
    return ads_.IsRewardedAvailable(placement) || HasTicket();
}

Flow<bool> AdsService::ShowRewarded(KeptText placement, std::function<void()> tellUnavailable) {
    if (isRewardedShown_) co_return false;
    if (HasTicket()) {
        scope_.Start(CommitWithReward(saves_));
        co_return wallet_.TryWithdraw({ticket, 1}, placement);
    }
    if (thisRun_.isDebugBuild) {
        signals_.Get<RewardedAdShowSignal>().Raise({true});
        co_return true;
    }
    if (!ads_.IsRewardedAvailable(placement)) {
        if (tellUnavailable) tellUnavailable();
        co_return false;
    }
    OneShot<bool> closed;
    auto closing = ads_.OnRewardedStateClose.Connect([&](bool isComplete) { closed.Complete(isComplete); });
    isRewardedShown_ = true;
    ads_.ShowRewardedVideo(placement);
    co_return co_await closed;
}

Flow<bool> AdsService::ShowInterstitial(KeptText placement) {
    if (thisRun_.isDebugBuild) {
        signals_.Get<InterstitialShowSignal>().Raise({true});
        co_return true;
    }
    OneShot<> closed;
    auto closing = ads_.OnInterstitialClose.Connect([&] { closed.Complete(); });
    const bool isShown = HasPlayedEnough() && ads_.IsInterstitialEnable && ads_.IsInterstitialAvailable(placement) &&
                         mayInterrupt(placement) && ads_.ShowInterstitial(placement);
    if (isShown)
        co_await closed;
    else
        signals_.Get<InterstitialShowSignal>().Raise({false});
    co_return isShown;
}

bool AdsService::HasPlayedEnough() const {
    return gameState_->FinishedLevels() >= config_.levelsBeforeInterstitials &&
           gameState_->secondsOnLevelCount / 60 >= config_.minutesBeforeInterstitials;
}

// These pay also when whoever asked for the ad is gone meanwhile.
void AdsService::FinishInterstitial() {
    Pay(secondsForInterstitial, Constants::Analytics::Income::INTERSTITIAL_AD);
    signals_.Get<InterstitialShowSignal>().Raise({true});
}

void AdsService::FinishRewarded(bool isComplete) {
    isRewardedShown_ = false;
    if (isComplete) Pay(secondsForRewarded, Constants::Analytics::Income::REWARDED_AD);
    signals_.Get<RewardedAdShowSignal>().Raise({isComplete});
    if (isComplete) scope_.Start(CommitWithReward(saves_));
}

void AdsService::Pay(int secondsOfIncome, std::string_view source) {
    const auto perSecond = static_cast<float>(gpm_.Gpm()) / 60;
    wallet_.TryAccrue({wallet_.Coin().Resource(), Truncate(perSecond * static_cast<float>(secondsOfIncome))}, source);
}

}  // namespace mapwright
