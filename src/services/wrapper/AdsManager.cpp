#include "services/wrapper/AdsManager.h"

#include "engine/base/Time.h"
#include "engine/data/Preferences.h"
#include "engine/device/DeviceEvents.h"
#include "engine/flow/Loop.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Visuals.h"
#include "services/wrapper/PublisherSettings.h"
#include "services/wrapper/PurchasingManager.h"
#include "services/wrapper/RateUsManager.h"

namespace mapwright {
namespace {

Flow<> CountDown(Text& text) {
    for (int seconds = AdsManager::secondsToWatch; seconds > 0; --seconds) {
        text.text = fmt::to_string(seconds);
        co_await Seconds(1);
    }
    text.node.SetActive(false);
}

}  // namespace

AdsManager::AdsManager(Stage& stage, DeviceEvents& device, const Preferences& preferences,
                       const PurchasingManager& purchases, const PublisherSettings& settings)
    : stage_(stage),
      preferences_(preferences),
      purchases_(purchases),
      settings_(settings),
      lastTimeShowAd_(UptimeSeconds()) {
    scope_.Add(device.Paused.Connect([this] { playerLeaves_.Raise(); }));
    scope_.Add(device.WantsToQuit.Connect([this] { playerLeaves_.Raise(); }));
}

AdsManager::~AdsManager() {
    HideBanner();
    if (screen_) screen_->Remove();
}

bool AdsManager::IsInterstitialAvailable(std::string_view) {
    return !screen_ && !purchases_.IsPremium() && UptimeSeconds() - lastTimeShowAd_ >= settings_.secondsBetweenAds;
}

bool AdsManager::ShowInterstitial(std::string_view placement) {
    if (!IsInterstitialEnable || !IsInterstitialAvailable(placement)) return false;
    lastTimeShowAd_ = UptimeSeconds();
    placement_ = placement;
    if (ShowAds)
        scope_.Start(PlayInterstitial());
    else
        OnInterstitialClose.Raise();
    return true;
}

Flow<> AdsManager::PlayInterstitial() {
    screen_ = stage_.layouts.Build("AdInterstitial", stage_.Root());
    co_await Any(CountDown(screen_->Find<Text>("Seconds")), screen_->Find<Button>("CloseButton").Clicked.Next());
    screen_->Remove();
    OnInterstitialClose.Raise();
}

bool AdsManager::IsRewardedAvailable(std::string_view) { return !screen_; }

void AdsManager::ShowRewardedVideo(std::string_view placement) {
    if (!IsRewardedEnable) return OnRewardedStateClose.Raise(true);
    if (!IsRewardedAvailable(placement)) return OnRewardedStateClose.Raise(false);
    lastTimeShowAd_ = UptimeSeconds();
    placement_ = placement;
    if (ShowAds)
        scope_.Start(PlayRewarded());
    else
        OnRewardedStateClose.Raise(true);
}

Flow<> AdsManager::PlayRewarded() {
    screen_ = stage_.layouts.Build("AdRewarded", stage_.Root());
    auto &leave = screen_->Find<Button>("Break"), &complete = screen_->Find<Button>("Complete");
    complete.node.SetActive(false);
    const bool isWatched = co_await Any(CountDown(screen_->Find<Text>("Seconds")), leave.Clicked.Next()) == 0;
    if (isWatched) {
        leave.node.SetActive(false);
        complete.node.SetActive(true);
        co_await Any(complete.Clicked.Next(), playerLeaves_.Next());
    }
    screen_->Remove();
    OnRewardedStateClose.Raise(isWatched);
}

bool AdsManager::MayShowBanner() const {
    return IsBannerEnable() && !purchases_.IsPremium() &&
           preferences_.GetInt(RateUsManager::SHOW_RATE_US_DEV_BUILD) != 0;
}

void AdsManager::ShowBanner() {
    if (!banner_ && MayShowBanner()) banner_ = stage_.layouts.Build("AdBanner", stage_.Root());
}

void AdsManager::HideBanner() {
    if (banner_) banner_->Remove();
}

}  // namespace mapwright
