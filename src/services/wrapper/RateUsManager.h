#pragma once
#include "engine/data/Preferences.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/DeviceData.h"
#include "services/wrapper/PublisherSettings.h"

namespace mapwright {

// Asks players what they think of the game. There is no store on this device that could ask, so the answers are always
// false: nothing was shown. Only the fact that the player was asked is kept: banners require it.
class RateUsManager {
public:
    static constexpr auto SHOW_RATE_US_DEV_BUILD = "ShowRateUsDevBuild";

    RateUsManager(Preferences& preferences, AnalyticsManager& analytics, const PublisherSettings& settings)
        : preferences_(preferences), analytics_(analytics), settings_(settings) {}

    bool ShowRateUs([[maybe_unused]] int minStars) { return Remember(); }
    bool ShowCustomRateUs([[maybe_unused]] int rate) { return Remember(); }
    void ShowRateUsAgain() { analytics_.TrackEvent("rate_app_again"); }
    bool OpenAndroidMarket() const { return OpenPage(settings_.storePage, "The store's page"); }

private:
    bool Remember() {
        preferences_.SetInt(SHOW_RATE_US_DEV_BUILD, 1);
        return false;
    }

    Preferences& preferences_;
    AnalyticsManager& analytics_;
    const PublisherSettings& settings_;
};

}  // namespace mapwright
