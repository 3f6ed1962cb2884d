#include "SideIncomeGame.h"
#include "features/level_features/offline_income/OfflineIncomeInfoProvider.h"
#include "features/level_features/offline_income/ui/OfflineEarningWindow.h"
#include "features/rewards/ui/PopupItemSections.h"
#include "features/tutorials/Pupil.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/OfflineInfoService.h"

namespace mapwright {
namespace {

using namespace Constants::UserResource;
using testing::HasSubstr;

TEST(OfflineIncomeLogic, PaysEachPartOfAnAbsenceByItself) {
    const OfflineIncomeConfig shipped{3, 2, 7200, 120, 0.01f, 500}, halves{100, 1.5f, 7200, 0, 0, 60, 1.5f};
    constexpr Amount most = std::numeric_limits<Amount>::max();
    const struct {
        OfflineIncomeConfig config;
        Amount gpm, seconds, bonusTime, coins, stars;
    } cases[] = {
        {shipped, 1'000, 3'600, 0, 3'600, 36},
        {shipped, 10, 600, 0, 300, 6},
        {shipped, 1'000, 121, 0, 120, 1},
        {shipped, 1'000, 100'000, 0, 7'200, 72},
        {shipped, 1'000, 100'000, 50'000, 14'400, 72},
        {shipped, 1'000, 100, 600, 600, 0},
        {shipped, most, 7'200, 0, most, 72},
        {halves, 0, 6, 3, 8, 0},
    };
    for (auto& [config, gpm, seconds, bonusTime, coins, stars] : cases) {
        EXPECT_EQ(OfflineIncomeLogic::CalculateMoney(config, gpm, seconds, bonusTime), coins) << seconds;
        EXPECT_EQ(OfflineIncomeLogic::CalculateStars(config, seconds), stars) << seconds;
    }
}

// A night away has to pay more than a lunch break.
TEST(OfflineIncomeInfoProvider, PaysEachHourOfANightAlike) {
    const auto config = OfflineIncomeInfoProvider(KwoWrapperGameConfig::Load(Files()), Files()).config;
    const auto coins = [&](int hours) {
        return OfflineIncomeLogic::CalculateMoney(config, 1'000'000, hours * 3600, 0);
    };
    const auto stars = [&](int hours) { return OfflineIncomeLogic::CalculateStars(config, hours * 3600); };
    EXPECT_NEAR(coins(12) / 4.0, coins(3), 1);
    EXPECT_EQ(stars(12), stars(3) * 4);
    EXPECT_EQ(coins(13), coins(12));
}

// The player begins with 1000 coins; ten minutes away earn 300 more, and 6 stars.
class OfflineIncomeTest : public SideIncomeGame {
public:
    void PassTime(int seconds) {
        auto& time = Get<TimeService>();
        time.OverrideApplicationTime(time.GetCurrentTimeStamp() + seconds);
    }
    void Return(std::int64_t secondsAway) {
        Run("background");
        Get<TimeService>().OverrideApplicationTime(Get<OfflineInfoService>().OfflineStartTime() + secondsAway);
        Run("foreground");
        Play(2);
    }
    bool IsOpen() { return Get<Navigator>().IsControllerActiveInHistory<OfflineEarningWindow>(); }
    bool AreIconsFlying() {
        return std::ranges::any_of(Get<UiHierarchyProvider>().iconFlyResourceContainer.Children(),
                                   [](auto& icon) { return icon->Active(); });
    }
    // Claims the earnings. Returns the watch that was offered after the window, if any.
    std::string Claim() {
        Tap("Claim");
        Play(0.5f);
        const bool isOffered = Get<Navigator>().TryGetTopScreen<IItemOfferWindow>();
        Get<Navigator>().CloseAll();
        Play(0.5f);
        return isOffered ? std::string(IdToGuidConverter::GetId(Get<GameStateDataLayer>()->previousClockOffer)) : "";
    }
};

TEST_F(OfflineIncomeTest, OnlyAnAbsenceAboveTheMinimumIsOfferedAndPaidOnce) {
    Start();
    int offers = 0;
    const auto counting = Get<OfflineIncomeService>().OnOfflineIncomeAvailable.Connect([&] { ++offers; });
    Return(120);
    EXPECT_FALSE(IsOpen());

    Run("background");
    Get<TimeService>().OverrideApplicationTime(Get<OfflineInfoService>().OfflineStartTime() + 600);
    // The absence lasts until the end of the frame.
    for (auto command : {"foreground", "background", "foreground"}) Run(command);
    Play(0.6f);
    EXPECT_THAT(std::stoi(TextOf("CoinReward/Count")), testing::AllOf(testing::Gt(0), testing::Lt(300)));
    Play(1.5f);
    EXPECT_EQ(TextOf("CoinReward/Count"), "300");
    Tap("OfflineEarningWindow/Close");
    EXPECT_THAT(Stored("walletUserData"), HasSubstr("1300"));
    Play(0.2f);
    EXPECT_TRUE(AreIconsFlying());
    Get<Navigator>().CloseAll();
    Play(3);
    EXPECT_EQ(Purse(STAR).Count(), 6);
    EXPECT_EQ(offers, 1);
    EXPECT_TRUE(Get<GameStateDataLayer>()->isShopClocksOfferAvailable);
}

TEST_F(OfflineIncomeTest, ADeviceThatSleepsWithTheGameInSightIsAnAbsenceToo) {
    Start();
    Run("sleep 600");
    Play(2);
    EXPECT_TRUE(IsOpen());
    EXPECT_EQ(TextOf("CoinReward/Count"), "300");

    int returns = 0;
    const auto counting = game->application.device.Paused.Connect([&](bool isPaused) { returns += !isPaused; });
    Run("background");
    MoveClocks(600);  // the main loop may stand still meanwhile
    Run("foreground");
    Run("sleep 1");
    EXPECT_EQ(returns, 1);
}

TEST_F(OfflineIncomeTest, EarningsWaitBehindAWindowAndOutliveTheScene) {
    Start();
    Run("window SettingsWindow");
    Return(10'000);
    Return(30);
    Return(600);
    EXPECT_FALSE(IsOpen());
    EXPECT_THAT(Stored("offlineBalance"), HasSubstr(R"("coins":3900)"));
    RestartScene();
    Play(2);
    EXPECT_THAT(TextOf("Absence"), HasSubstr(ToTimeWithWords(10'600)));
    EXPECT_EQ(TextOf("TimeBar/Count"), ToTimeWithWords(7'200));

    Return(600);  // while the window is open
    Claim();
    EXPECT_EQ(Coins(), 4'900);
    Play(2);
    Claim();
    EXPECT_EQ(Coins(), 5'200);
    EXPECT_FALSE(IsOpen());
}

TEST_F(OfflineIncomeTest, TimeOnTheOtherMapIsPaidAtItsOwnMultiplier) {
    config.offlineIncomeInfoJson = R"({"offlineEarningPercentFromGpm": 100, "minGpmValue": 60,
                                       "offlineRewardMultiplier": 1, "bonusTimeMultiplier": 10})";
    Start();
    Get<OfflineIncomeService>().InitializeAsBonusOffline(Get<IntervalTickService>());
    Play(20.5f);
    Run("background");
    PassTime(100);
    EXPECT_NEAR(Get<OfflineIncomeService>().CalculateMoney(), 280, 1);
    Run("foreground");
    EXPECT_EQ(Stored("offlineData"), R"({"bonusTime":0})");
}

TEST_F(OfflineIncomeTest, AnAdMultipliesEarningsAndWatchBonusWhateverIsTappedMeanwhile) {
    Start();
    Item("CoinWatch").LevelUp();
    Return(600);
    EXPECT_EQ(TextOf("CoinReward/Additional"), "+450");
    EXPECT_FALSE(Sees("StarReward/Additional"));
    EXPECT_EQ(TextOf("PurchasePanel/Name"), "Star watch");
    auto& watch = Item("StarWatch");
    const int promised = watch.CalculateLevelWithExtraCards(0, Get<IItemOffers>().CardsInOfferOf(watch.Key()).value());
    EXPECT_GT(promised, 0);
    EXPECT_THAT(TextOf("PurchasePanel/Description"),
                HasSubstr(fmt::format("+{}%<", watch.CalculateBonusForLevel(promised) * 100)));
    Tap("RewardClaim");
    EndAd(false);
    game->tester.Press("back");
    EXPECT_EQ(Coins(), 1'000) << "nor does the back key claim less than he could have";

    for (auto button : {"RewardClaim", "RewardClaim", "Claim"}) Tap(button);
    EndAd();
    game->tester.Press("back");
    EXPECT_EQ(ads.shown.size(), 2u);
    EXPECT_EQ(Coins(), 2'500);
    EXPECT_EQ(Purse(STAR).Count(), 12);
    Play(0.7f);
    EXPECT_EQ(TextOf("CoinReward/Count"), "1500");
    Play(0.3f);
    EXPECT_FALSE(IsOpen());
}

TEST_F(OfflineIncomeTest, QuittingClaimsThePlainEarningsUnlessAnAdIsToMultiplyThem) {
    Start();
    Return(600);
    Tap("RewardClaim");
    game->application.device.WantsToQuit.Raise();
    EXPECT_EQ(Get<OfflineIncomeService>().Unclaimed()->coins, 300) << "he finds them again";
    EndAd();
    EXPECT_EQ(Coins(), 1'600);
    Play(2);
    Get<Navigator>().CloseAll();
    Play(1);
    Return(600);
    game->application.device.WantsToQuit.Raise();
    EXPECT_EQ(Coins(), 1'900);
}

TEST_F(OfflineIncomeTest, TheWatchesAreOfferedInTurnAfterTheWindow) {
    Start();
    const auto offered = [&] { return Return(600), Claim(); };
    EXPECT_EQ(offered(), "item_stars_clock");
    EXPECT_EQ(offered(), "item_coins_clock");
    EXPECT_EQ(offered(), "item_stars_clock");
    Item("StarWatch").LevelUp();
    EXPECT_EQ(offered(), "item_coins_clock");
    EXPECT_EQ(offered(), "item_coins_clock");
    RaiseToTop("StarWatch");
    RaiseToTop("CoinWatch");
    EXPECT_EQ(offered(), "");
}

TEST_F(OfflineIncomeTest, OnlyAnOfferThatOpensPassesTheTurnToTheOtherWatch) {
    config.secondsBetweenInterruptions = 1000;
    Start();
    for (int visit = 0; visit < 3; ++visit) {
        Return(600);
        EXPECT_EQ(Claim(), "");
    }
    EXPECT_EQ(Get<GameStateDataLayer>()->previousClockOffer, "");
    Get<KwoWrapperGameConfig>().secondsBetweenInterruptions = 0;
    Play(1);
    EXPECT_TRUE(Get<Navigator>().TryGetTopScreen<IItemOfferWindow>());
    Get<Navigator>().CloseAll();
    Play(1);
    EXPECT_FALSE(Get<Navigator>().IsAnyWindowOpened()) << "of three only one has waited";
}

TEST_F(OfflineIncomeTest, TooLittleIsNeitherPaidNorFollowedByAnything) {
    config.offlineIncomeInfoJson = R"({"minGpmValue": 20, "offlineStarsMultiplier": 0})";
    Start();
    Run("away 600");
    ASSERT_EQ(Get<OfflineIncomeService>().Unclaimed()->coins, 15);
    Play(0.3f);
    EXPECT_FALSE(Get<Navigator>().IsAnyWindowOpened());
    EXPECT_FALSE(AreIconsFlying());
    EXPECT_FALSE(Get<OfflineIncomeService>().Unclaimed());
    EXPECT_EQ(Coins(), 1'000);
}

TEST(OfflineIncome, EarningsWaitForTheEndOfALessonHoweverOftenThePlayerLeaves) {
    Pupil pupil;
    auto& game = pupil.game;
    pupil.PlayUntil("MainGuide");
    for (auto absence : {"away 600", "away 300"}) {
        pupil.Run(absence);
        game.tester.Run(2);
        EXPECT_FALSE(game.Get<Navigator>().IsAnyWindowOpened());
    }
    pupil.Run("follow_guide");
    game.tester.Run(1);
    EXPECT_THAT(game.tester.Find("Absence").Get<Text>().text, HasSubstr("15m"));
    game.tester.Tap("OfflineEarningWindow/Claim");
    EXPECT_EQ(game.Get<WalletService>().Star().Count(), 9);
}

TEST(OfflineIncome, AfterARestartTheLessonWaitsForTheEarningsAndNoCardsAreOfferedYet) {
    Pupil pupil;
    auto& game = pupil.game;
    pupil.PlayUntil("MainGuide");
    pupil.Run("away 600");
    game.Get<SceneManagerService>().RestartCurrentScene();
    game.tester.Run(6);
    game.tester.Tap("OfflineEarningWindow/Claim");
    game.tester.Run(1);
    EXPECT_FALSE(game.Get<Navigator>().IsAnyWindowOpened());
    pupil.Run("follow_guide");
    EXPECT_TRUE(game.Get<GuideStatus>().IsGuideComplete("MainGuide"));
    EXPECT_EQ(game.Get<WalletService>().Star().Count(), 6);
}

}  // namespace
}  // namespace mapwright
