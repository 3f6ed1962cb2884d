#include "SideIncomeGame.h"
#include "features/level_features/boosters/BoosterFeature.h"
#include "shell/ui/UiHierarchyProvider.h"
#include "world/connections/ConnectionsService.h"
#include "world/levels/analytics/AnalyticsDataAggregator.h"

namespace mapwright {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

class BoostersTest : public SideIncomeGame {
public:
    BoosterFeature& Boosters() { return Get<BoosterFeature>(); }
    RoundedProgressBar& SpeedBar() { return game->tester.Find("SpeedBar").Get<RoundedProgressBar>(); }
    void Watch(std::string_view button) {
        Tap(button);
        EndAd();
    }
    Amount EarnedIn(float seconds) {
        const Amount before = Coins();
        Play(seconds);
        return Coins() - before;
    }
};

TEST_F(BoostersTest, AnAdHurriesProducersAndGoodsUntilTheTimeIsOver) {
    Start();
    Get<ConnectionsService>().Create(At(forest), At(city));
    Play(5);
    const auto stepOfGoods = [&] {
        auto& lines = Get<ConnectionsService>();
        Get<Loop>().RunUntil(
            [&] { return !lines.FlyingResources().empty() && lines.FlyingResources().back().progress < 0.1f; });
        return lines.FlyingResources().back().step;
    };
    const float usualStep = stepOfGoods();
    const Amount usual = EarnedIn(20);

    Tap("SpeedButton");
    EndAd(false);
    EXPECT_FALSE(Boosters().IsActiveSpeedBoost()) << "the ad was broken off";
    Watch("SpeedButton");
    EXPECT_THAT(ads.shown, ElementsAre("ad_rewarded_x2_booster", "ad_rewarded_x2_booster"));
    EXPECT_THAT(sounds.played, Contains("x2_speed"));
    EXPECT_THAT(Stored("boostersData"), HasSubstr(R"("speedBoosterTime":120)"));
    EXPECT_EQ(TextOf("X2Effect/Coefficient"), "x3.0");
    EXPECT_FLOAT_EQ(At(forest).connectable.transferInterval, 0.25f / 3);
    Play(5);
    EXPECT_FALSE(Sees("X2Effect/Coefficient"));
    EXPECT_FLOAT_EQ(stepOfGoods(), 1.5f * usualStep);
    EXPECT_NEAR(EarnedIn(20), 3 * usual, 10);
    EXPECT_THAT(Get<AnalyticsDataAggregator>().GetLevelDataJson(),
                HasSubstr(R"("x2_booster_active":1,"x2_income_active":0)"));

    Play(100);
    EXPECT_FALSE(Sees("SpeedBar"));
    EXPECT_TRUE(Sees("SpeedButton")) << "it comes first again";
    EXPECT_EQ(At(forest).connectable.transferInterval, 0.25f);
    EXPECT_NEAR(EarnedIn(20), usual, 5);

    Boosters().ClickIncomeBoostButton();
    EXPECT_NEAR(EarnedIn(20), 3 * usual, 15) << "the income booster has the multiplier of the item too";
}

TEST_F(BoostersTest, TheAnnouncementDoesNotComeBackAfterAWindowThatHidesTheHud) {
    Start();
    Watch("SpeedButton");
    ASSERT_TRUE(Sees("X2Effect/Coefficient"));
    auto& hud = Get<UiHierarchyProvider>().topHud;
    hud.SetActive(false);
    hud.SetActive(true);
    Play(5);
    EXPECT_FALSE(Sees("X2Effect/Coefficient"));
}

TEST_F(BoostersTest, TheButtonsTakeTurnsUntilBothAreFullAndComeBackWhenOneIsNot) {
    config.boosterMaxCount = 2;
    Start();
    for (auto button : {"SpeedButton", "ExtraButton", "SpeedButton", "ExtraButton"}) {
        EXPECT_NE(Sees("SpeedButton"), Sees("ExtraButton"));
        Watch(button);
    }
    EXPECT_TRUE(Sees("AllOpen"));
    EXPECT_FALSE(Sees("SpeedButton") || Sees("ExtraButton"));

    Get<Loop>().RunUntil([&] { return Boosters().SpeedBoost().LifeTime() == 121; }, 8000);
    EXPECT_TRUE(Sees("AllOpen"));
    Play(1);
    EXPECT_TRUE(Sees("SpeedButton"));
    EXPECT_FLOAT_EQ(SpeedBar().value, 0.5f) << "of the two durations that were bought";
    EXPECT_EQ(TextOf("SpeedBar/Time"), ToTimeWithWords(120));
}

TEST_F(BoostersTest, TheLastSecondsPulseUntilTheNextActivation) {
    Start();
    Watch("SpeedButton");
    const Color calm = SpeedBar().filling.fill;
    Get<Loop>().RunUntil([&] { return Boosters().SpeedBoost().LifeTime() == 5; }, 8000);
    Play(0.5f);
    EXPECT_EQ(SpeedBar().filling.fill, calm);
    Play(0.9f);
    EXPECT_NE(SpeedBar().filling.fill, calm);
    Boosters().ClickSpeedButton();
    EXPECT_EQ(Boosters().SpeedBoost().LifeTime(), 124);
    Play(0.3f);
    EXPECT_EQ(SpeedBar().filling.fill, calm);
}

TEST_F(BoostersTest, ATicketSparesTheAdAndADoubleTapSpendsOne) {
    Start();
    ToldAnalytics analytics;
    analytics.Listen(Get<AnalyticsManager>());
    EXPECT_THAT(TextOf("SpeedButton/Multiplier"), HasSubstr("name=ads"));
    Purse(Constants::UserResource::SKIP_TICKET).Set(2);
    EXPECT_THAT(TextOf("SpeedButton/Multiplier"), HasSubstr("name=skipTicket"));

    const Vec2 button = game->tester.Find("SpeedButton").StageBounds().Center();
    game->tester.Tap(button);
    game->tester.Tap(button);
    EXPECT_EQ(Purse(Constants::UserResource::SKIP_TICKET).Count(), 1);
    EXPECT_THAT(analytics.Take(), testing::Not(Contains(HasSubstr("trackRewardedOffer"))));
    Play(1.2f);
    Tap("ExtraButton");
    EXPECT_TRUE(Boosters().IsActiveSpeedBoost() && Boosters().IsActiveMultiplier());
    EXPECT_THAT(ads.shown, testing::IsEmpty());
    EXPECT_THAT(analytics.Take(), Contains(HasSubstr("trackRewardedOffer ad_rewarded_x2_booster")));
}

TEST_F(BoostersTest, ATapMeantForTheOtherBoosterSpendsNoTicket) {
    Start();
    Boosters().ClickSpeedButton();
    Purse(Constants::UserResource::SKIP_TICKET).Set(1);
    ASSERT_TRUE(Sees("ExtraButton"));
    Get<Loop>().RunUntil([&] { return !Boosters().IsActiveSpeedBoost(); }, 8000);
    game->tester.Tap(game->tester.Find("SpeedButton").StageBounds().Center());
    EXPECT_EQ(Purse(Constants::UserResource::SKIP_TICKET).Count(), 1);
}

TEST_F(BoostersTest, WhatRemainsOutlivesTheSceneAndItemsRaiseBothBoosters) {
    Start();
    Watch("SpeedButton");
    Play(45);
    RestartScene();
    EXPECT_NEAR(Boosters().SpeedBoost().LifeTime(), 74, 2);
    EXPECT_EQ(At(forest).generator->speedMultiplier, 3);
    EXPECT_NEAR(SpeedBar().value, 0.62f, 0.02f);

    auto &multiplier = Item("SpeedBoosterMultiplier"), &duration = Item("SpeedBoosterDuration");
    multiplier.LevelUp();
    EXPECT_EQ(Boosters().IncomeBoost().Multiplier(), multiplier.CurrentBonus());
    EXPECT_EQ(At(forest).generator->speedMultiplier, multiplier.CurrentBonus()) << "also while it runs";
    duration.LevelUp();
    EXPECT_GT(Boosters().IncomeBoost().Duration(), 120);
    EXPECT_EQ(TextOf("SpeedButton/WorkingHours"), ToTimeWithWords(Boosters().SpeedBoost().Duration()));
}

}  // namespace
}  // namespace mapwright
