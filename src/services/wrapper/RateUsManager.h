#pragma once
#include "engine/data/Preferences.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/DeviceData.h"
#include "services/wrapper/PublisherSettings.h"

namespace mapwright {

// Asks players to rate the game. This device has no store that could ask, so ShowRateUs and ShowCustomRateUs
// return false: nothing was shown. They only remember that the player was asked, since banners require that.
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
