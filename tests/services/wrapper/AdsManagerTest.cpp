#include "services/wrapper/AdsManager.h"

#include <gmock/gmock.h>

#include "HeadlessApplication.h"
#include "engine/run/Tester.h"
#include "services/wrapper/PublisherSettings.h"
#include "services/wrapper/PurchasingManager.h"
#include "services/wrapper/RateUsManager.h"

namespace mapwright {
namespace {

using Lines = std::vector<std::string>;

class AdsManagerTest : public testing::Test {
protected:
    HeadlessApplication application;
    Tester tester{application};
    PurchasingManager purchases;
    PublisherSettings settings;
    AdsManager ads{application.stage, application.device, application.preferences, purchases, settings};
    Lines closed;
    Connection interstitials = ads.OnInterstitialClose.Connect([this] { closed.push_back("interstitial"); });
    Connection rewarded = ads.OnRewardedStateClose.Connect(
        [this](bool isComplete) { closed.push_back(isComplete ? "rewarded" : "left early"); });
};

TEST_F(AdsManagerTest, InterstitialsKeepTheirDistanceAndCanBeSkipped) {
    tester.Run(10);
    EXPECT_FALSE(ads.ShowInterstitial("tile"));
    tester.Run(21);
    EXPECT_TRUE(ads.ShowInterstitial("tile"));
    tester.Run(1);
    tester.Tap("CloseButton");
    EXPECT_EQ(closed, Lines{"interstitial"});
    EXPECT_FALSE(tester.CanSee("CloseButton"));

    tester.Run(31);
    purchases.isPremium = true;
    EXPECT_FALSE(ads.ShowInterstitial("tile"));
    purchases.isPremium = false;
    EXPECT_TRUE(ads.ShowInterstitial("tile"));
    tester.Run(6);
    EXPECT_EQ(closed, (Lines{"interstitial", "interstitial"})) << "closes by itself";
    ads.ShowRewardedVideo("chest");
    tester.Run(20);
    EXPECT_FALSE(ads.IsInterstitialAvailable("tile"));
}

TEST_F(AdsManagerTest, OnlyWhoWatchesToTheEndIsRewarded) {
    ads.ShowRewardedVideo("chest");
    EXPECT_FALSE(ads.IsRewardedAvailable("chest"));
    tester.Run(2);
    EXPECT_FALSE(tester.CanSee("Complete"));
    tester.Tap("Break");
    EXPECT_EQ(closed, Lines{"left early"});

    ads.ShowRewardedVideo("chest");
    tester.Run(6);
    EXPECT_FALSE(tester.CanSee("Break"));
    tester.Tap("Complete");
    ads.IsRewardedEnable = false;
    ads.ShowRewardedVideo("chest");
    EXPECT_EQ(closed, (Lines{"left early", "rewarded", "rewarded"}));
    EXPECT_FALSE(tester.CanSee("Complete"));
}

TEST_F(AdsManagerTest, PlayersWhoLeaveTheGameAreRewardedForWhatTheyHaveWatched) {
    for (int seconds : {2, 6}) {
        closed.clear();
        ads.ShowRewardedVideo("chest");
        tester.Run(static_cast<float>(seconds));
        application.SetPaused(true);
        EXPECT_EQ(closed, seconds < AdsManager::secondsToWatch ? Lines{} : Lines{"rewarded"});
        application.SetPaused(false);
        if (closed.empty()) tester.Tap("Break");
    }
}

TEST_F(AdsManagerTest, WhoQuitsIsRewardedBeforeAllOthersHearOfIt) {
    const auto others = application.device.WantsToQuit.Connect([this] { closed.push_back("the others"); });
    ads.ShowRewardedVideo("chest");
    tester.Run(6);
    application.Quit();
    EXPECT_EQ(closed, (Lines{"rewarded", "the others"}));
}

TEST_F(AdsManagerTest, ABannerWaitsUntilThePlayerWasAskedToRateTheGame) {
    ads.ShowBanner();
    EXPECT_FALSE(tester.CanSee("AdBanner") || ads.MayShowBanner()) << "nor does anybody make room for it";
    application.preferences.SetInt(RateUsManager::SHOW_RATE_US_DEV_BUILD, 1);
    ads.ShowBanner();
    tester.Run(0.1f);
    EXPECT_TRUE(tester.CanSee("AdBanner"));
    ads.SetBannerEnable(false);
    EXPECT_FALSE(tester.CanSee("AdBanner"));
}

TEST_F(AdsManagerTest, BannerAndButtonsStayInTheSafeArea) {
    application.stage.SetScreen({1080, 1920}, {0, 100, 1080, 1700});
    application.preferences.SetInt(RateUsManager::SHOW_RATE_US_DEV_BUILD, 1);
    ads.ShowBanner();
    ads.ShowRewardedVideo("test");
    application.loop.Step();
    EXPECT_EQ(tester.Find("Strip").StageBounds().y, 100);
    const auto leave = tester.Find("Break").StageBounds();
    EXPECT_LE(leave.y + leave.height, 1800);
}

}  // namespace
}  // namespace mapwright
