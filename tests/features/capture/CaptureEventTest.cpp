#include "EventGame.h"
#include "Replaced.h"
#include "features/capture/event/CaptureTerritoriesEvent.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/events/leaderboard/LeaderboardEvent.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

using enum CtBattlePassData::Column;

// The event as seen from the main map's scene. A run begins with the first launch.
class CaptureEventTest : public EventGame {
protected:
    CaptureEventTest() {
        config.gameEventJson = R"({"settings": {"CT": {"delay": 86400, "duration": 259200, "startSector": 1}}})";
    }

    const CaptureTerritoriesEvent& Event() { return Get<CaptureTerritoriesEvent>(); }
    CtBattlePassEvent& Pass() { return Event().BattlePass(); }
    CtUserData& Record() { return Event().DataLayer().GeneralData(); }
    Json Capture(std::string_view key) { return State("capture")[key]; }
    void WinCoins(Amount coins) { Get<WalletService>().Accrue(PriceAward{CtConstants::Resource::COIN, coins}, "test"); }
    Amount SumOfForgotten(std::string_view currency) {
        Amount sum = 0;
        for (auto& reward : Record().run.battlePassData.forgottenRewards.Entries())
            if (reward.Guid == IdToGuidConverter::GetGuid(currency)) sum += reward.Amount;
        return sum;
    }
};

TEST_F(CaptureEventTest, ARunBeginsAnewGoesOnAndEnds) {
    Launch();
    EXPECT_EQ(Capture("level"), Json("CT Level 6"));
    EXPECT_EQ(Capture("stage"), Json(1));  // the first stage needs nothing
    EXPECT_EQ(Event().Leaderboard().Board().Count(), 100);
    EXPECT_THAT(TakeAnalytics("event_"), ElementsAre(HasSubstr("event_is_available"), HasSubstr("event_milestone_1"),
                                                     HasSubstr("event_screen_open")));

    WinCoins(1500);
    Record().run.softUpgradeData = {.levelName = "CT Level 6",
                                    .softUpgradesData = {{.softUpgradeId = 1, .currentStage = 2}}};
    ComeBackAfter(day);
    EXPECT_EQ(Capture("progress"), Json(1500));
    EXPECT_EQ(Capture("stage"), Json(2));
    EXPECT_EQ(Event().Leaderboard().Board().GetMyMember().collectedCoins, 1500);
    EXPECT_EQ(Record().run.softUpgradeData.softUpgradesData.size(), 1u);

    for (auto currency : {CtConstants::Resource::ROYAL_MACHINE_TOKEN, CtConstants::Resource::STAR})
        Get<WalletService>().Accrue(PriceAward{currency, 7}, "test");
    ComeBackAfter(3 * day);  // the run ended meanwhile
    EXPECT_EQ(Record().run.ctAnalyticsData.currentEventNumber, 2);
    EXPECT_EQ(Owned("ct_currency_stars") + Owned("ct_currency_roulette_token"), 0);
    EXPECT_EQ(Owned("ct_currency_coins"), 1500);
    EXPECT_EQ(SumOfForgotten("currency_stars"), 50);  // the free rewards of its two stages
    EXPECT_EQ(SumOfForgotten("ct_currency_roulette_token"), 10);
    EXPECT_TRUE(Record().run.leaderboardData.IsRewardAvailable());
    EXPECT_TRUE(Get<CaptureTerritoriesEvent>().HasUnclaimedRewards());

    SkipTime(2 * day);
    EXPECT_EQ(Capture("level"), Json("CT Level 2"));
    EXPECT_EQ(Capture("progress"), Json(0));
    EXPECT_TRUE(Record().run.softUpgradeData.softUpgradesData.empty());
    EXPECT_EQ(SumOfForgotten("currency_stars"), 50);
}

TEST_F(CaptureEventTest, APlaceThatNobodyClaimedIsPaidWhenTheNextRunEnds) {
    Launch();
    WinCoins(1'000'000'000'000);
    ComeBackAfter(3 * day);
    ASSERT_EQ(Record().run.leaderboardData.rewardData->rank, 1);
    const Amount crystals = Crystals();
    ComeBackAfter(day);
    ASSERT_EQ(Capture("level"), Json("CT Level 2"));
    EXPECT_EQ(Record().run.leaderboardData.rewardData->rank, 1);
    EXPECT_FALSE(Event().Leaderboard().AreFinalStandingsKnown());
    EXPECT_EQ(Crystals(), crystals);
    // Older saves have the place under the number of the running leaderboard.
    Record().run.leaderboardData.rewardData->id = Record().run.leaderboardData.leaderBoardId;
    ComeBackAfter(3 * day);
    EXPECT_GT(Record().run.leaderboardData.rewardData->rank, 50);
    EXPECT_EQ(Crystals(), crystals + 250);
}

TEST_F(CaptureEventTest, EveryCoinThatIsWonClimbsThePass) {
    Launch();
    WinCoins(500);
    WinCoins(600);
    Get<WalletService>().Withdraw({CtConstants::Resource::COIN, 900}, "test");
    EXPECT_EQ(Pass().ReachedStageNumber(), 2);
    EXPECT_EQ(Pass().GetStageProgress(1), 100);
    EXPECT_EQ(Pass().GetTargetStageProgress(1), 10000);

    // A claim is paid once, even if the game is killed.
    EXPECT_TRUE(Pass().TryClaimReward({1, Free}, {}).IsDone());
    EXPECT_TRUE(Pass().TryClaimReward({1, Free}, {}).IsRefused());
    EXPECT_TRUE(Pass().TryClaimReward({1, Premium}, {}).IsRefused());
    EXPECT_TRUE(Pass().TryClaimReward({2, Free}, {}).IsRefused());
    EXPECT_EQ(Owned("ct_currency_roulette_token"), 10);
    Kill();
    Launch();
    EXPECT_EQ(Owned("ct_currency_roulette_token"), 10);
    EXPECT_THAT(Pass().AvailableRewards(), ElementsAre(PassCell{0, Free}));
    EXPECT_EQ(Pass().TryGetFirstUncollectedIndex(), 0);
}

TEST_F(CaptureEventTest, PremiumOpensItsLaneAndPremiumPlusSkipsStages) {
    Launch();
    Buy(CtBattlePassEvent::PREMIUM_OFFER_PRODUCT_ID);
    EXPECT_TRUE(Pass().HasPremium());
    EXPECT_EQ(Record().run.ctAnalyticsData.battlePassPremiumIndex, 1);
    EXPECT_THAT(Pass().AvailableRewards(), ElementsAre(PassCell{0, Free}, PassCell{0, Premium}));
    EXPECT_EQ(Pass().GetStageReward(0), Pass().Rewards().RewardOf({0, Premium}));

    Buy(CtBattlePassEvent::PREMIUM_PLUS_OFFER_PRODUCT_ID);
    EXPECT_EQ(Pass().ReachedStageNumber(), 6);
    EXPECT_EQ(Record().run.ctAnalyticsData.battlePassPremiumIndex, 2);
    EXPECT_EQ(Pass().AvailableRewards().size(), 12u);
    Kill();
    Launch();
    EXPECT_EQ(Pass().ReachedStageNumber(), 6);

    Record().run.battlePassData.stageIndex = 28;
    Buy(CtBattlePassEvent::PREMIUM_PLUS_OFFER_PRODUCT_ID);
    EXPECT_EQ(Pass().ReachedStageNumber(), 31);
    EXPECT_FALSE(Pass().HasNextStage());
    EXPECT_EQ(Pass().GetTargetStageProgress(30), 0);
}

TEST_F(CaptureEventTest, PremiumThatIsBoughtAfterTheEndAddsItsRewardsOnce) {
    config.gameEventJson = R"({"settings": {"CT": {"delay": 864000, "duration": 86400, "startSector": 1}}})";
    Launch();
    WinCoins(1000);
    SkipTime(day);
    ASSERT_EQ(State("events")["CT"]["state"], Json("waiting"));
    EXPECT_EQ(SumOfForgotten("currency_crystals"), 0);
    Buy(CtBattlePassEvent::PREMIUM_OFFER_PRODUCT_ID);
    Buy(CtBattlePassEvent::PREMIUM_OFFER_PRODUCT_ID);
    EXPECT_EQ(SumOfForgotten("currency_crystals"), 100);
    EXPECT_EQ(SumOfForgotten("ct_currency_roulette_token"), 60);
    EXPECT_EQ(SumOfForgotten("currency_stars"), 50);
}

TEST_F(CaptureEventTest, UnderTheNewFormulaATargetFollowsTheIncomeUntilItIsAskedFor) {
    auto& document = config.captureTerritoriesConfigJson;
    document = Replaced(document, R"("isNewProgressFormula": 0)", R"("isNewProgressFormula": 1)");
    Launch();
    Record().run.gpm = 5000;
    WinCoins(1000);  // the second stage's target was fixed when the run began
    EXPECT_EQ(Pass().ReachedStageNumber(), 2);
    Record().run.gpm = 9000;
    EXPECT_EQ(Pass().GetTargetStageProgress(1), 15000);
    EXPECT_EQ(Pass().GetTargetStageProgress(2), 50000);
}

TEST_F(CaptureEventTest, AMistakeInItsDocumentTakesNobodysRun) {
    config.captureTerritoriesConfigJson = R"({"levelChain": {"data": []}})";
    Log::Capture log;
    Launch();
    EXPECT_TRUE(log.Contains("captureTerritoriesConfigJson"));
    EXPECT_EQ(State("events")["CT"]["state"], Json("running"));
}

TEST_F(CaptureEventTest, ADocumentWithNewLevelsOnlyTakesNobodysRun) {
    auto& document = config.captureTerritoriesConfigJson;
    for (std::size_t at; (at = document.find("CT Level")) != std::string::npos;) document.replace(at, 8, "CT Coast");
    Log::Capture log;
    Launch();
    EXPECT_EQ(State("events")["CT"]["state"], Json("running"));
}

TEST_F(CaptureEventTest, WhoNeverEntersItsMapEarnsNothingThere) {
    Launch();
    tester->Run(3);
    EXPECT_EQ(Event().OfflineIncome().CalculateMoney(), 0);
    EXPECT_EQ(Record().run.offlineBonusTime, 0);

    Record().run.offlineStartTime = monday + 9 * hour;
    Record().run.gpm = 6000;
    tester->Run(2);
    EXPECT_EQ(Record().run.offlineBonusTime, 2);
    // An hour away pays 1.25 percent of 100 coins a second, times 1.5.
    EXPECT_NEAR(static_cast<double>(Event().OfflineIncome().CalculateMoney()), 1.25 * 3600 * 1.5, 50);
}

}  // namespace
}  // namespace mapwright
