#pragma once
#include "engine/flow/Scope.h"
#include "engine/nodes/Node.h"
#include "services/wrapper/IAdsManager.h"

namespace mapwright {

class Preferences;
class Stage;
struct DeviceEvents;
struct PublisherSettings;
struct PurchasingManager;

// Shows placeholder screens with a countdown, since there is no provider of ads here. An interstitial can be skipped. A
// rewarded ad can be left early, but then earns nothing.
class AdsManager : public IAdsManager {
public:
    static constexpr int secondsToWatch = 5;

    AdsManager(Stage& stage, DeviceEvents& device, const Preferences& preferences, const PurchasingManager& purchases,
               const PublisherSettings& settings);
    ~AdsManager() override;

    bool ShowAds = true;  // when off, every ad counts as watched at once

    bool IsInterstitialAvailable(std::string_view placement) override;
    bool ShowInterstitial(std::string_view placement) override;
    bool IsRewardedAvailable(std::string_view placement) override;
    void ShowRewardedVideo(std::string_view placement) override;
    // A banner also requires that the player was once asked to rate the game.
    bool MayShowBanner() const override;
    void ShowBanner() override;
    void HideBanner() override;

    // The placement of the ad that is shown now; empty if there is none.
    std::string_view ShownPlacement() const { return screen_ ? std::string_view(placement_) : ""; }

private:
    Flow<> PlayInterstitial();
    Flow<> PlayRewarded();

    Stage& stage_;
    const Preferences& preferences_;
    const PurchasingManager& purchases_;
    const PublisherSettings& settings_;
    Handle<Node> screen_, banner_;
    std::string placement_;  // of the latest ad
    double lastTimeShowAd_;
    // Raised when the player leaves the game, before other services hear of it. Once an ad has been watched, leaving
    // earns its reward too.
    Event<> playerLeaves_;
    Scope scope_;
};

}  // namespace mapwright
