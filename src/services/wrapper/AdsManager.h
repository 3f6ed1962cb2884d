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

// There is nobody here who sells ads, so this shows screens in their place. They count down; an interstitial can be
// skipped, a rewarded one left early, which earns nothing.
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
    // A banner also takes that the player was once asked to rate the game.
    bool MayShowBanner() const override;
    void ShowBanner() override;
    void HideBanner() override;

    // Why the player sees an ad now, or nothing.
    std::string_view ShownPlacement() const { return screen_ ? std::string_view(placement_) : ""; }

private:
    Flow<> PlayInterstitial();
    Flow<> PlayRewarded();

    Stage& stage_;
    const Preferences& preferences_;
    const PurchasingManager& purchases_;
    const PublisherSettings& settings_;
    Handle<Node> screen_, banner_;
    std::string placement_;  // of the latest
    double lastTimeShowAd_;
    // Who leaves the game after an ad has earned its reward too, and gets it before all others hear that he leaves.
    Event<> playerLeaves_;
    Scope scope_;
};

}  // namespace mapwright
