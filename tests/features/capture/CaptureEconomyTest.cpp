#include "CaptureGame.h"
#include "app/CaptureWithoutWindow.h"
#include "features/capture/economy/CtPriceIncrementDataLayer.h"
#include "features/capture/event/GlobalEventTimer.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtRuntimeVariables.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/level_features/boosters/BoosterFeature.h"
#include "features/level_features/investor/InvestorFeature.h"
#include "features/level_features/map_coins/MapCoinsFeature.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/SaveService.h"
#include "world/economy/GpmService.h"
#include "world/economy/OpenHexCommand.h"
#include "world/levels/analytics/AnalyticsDataAggregator.h"

namespace mapwright {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::Pair;

using CaptureEconomyTest = CaptureGame;

TEST(CtPriceIncrement, GrowsWithTheLevelsThatTheRunBeganWith) {
    const auto tune = [](KwoWrapperGameConfig& config) {
        config.ctPriceIncrementItemData = config.ctPriceIncrementAdvisorData =
            R"({"ctTilePriceIncrementForCompletedLevels": 0.9, "ctStartLevelCoins": 1.3,
                "levelIndexParametersStartWorking": 2})";
    };
    struct {
        int total, completed;
        float tile, startCoins;
    } cases[] = {{1, 1, 1, 1}, {2, 2, 1.44f, 1.44f}, {5, 5, 11.79f, 33.14f}, {7, 0, 1.2f * 4.8142f, 1.2f * 9.5423f}};
    for (auto& [total, completed, tile, startCoins] : cases) {
        TemporaryFolder folder;
        DatabaseService(folder.Path())
            .WriteRaw({{std::string(Constants::Database::CT_EVENT),
                        fmt::format(R"({{"completeLevelAtStartEvent":{},"completedLevelsCountAfterHubVersion":{}}})",
                                    total, completed)}});
        CaptureWithoutWindow level("CT Level 1", Files(folder.Path()), 0, tune);
        auto& increments = level.Get<PriceIncrementDataLayer>();
        EXPECT_NEAR(increments.GetTilePriceIncrement(), tile, 0.01f) << total;
        EXPECT_NEAR(increments.GetStartLevelCoins(), startCoins, 0.01f) << total;
        EXPECT_EQ(increments.GetCoinPackMinValue(), 1);
        EXPECT_EQ(increments.GetSectorIndexPriceMultiplier(4), 1);
    }
}

TEST_F(CaptureEconomyTest, TheRunGoesOnInBothScenes) {
    Enter();
    EXPECT_THAT(TakeAnalytics("event_"), Contains(HasSubstr("feature_capture_territories_main_screen")));
    Give("ct_currency_coins", 1100);
    EXPECT_EQ(Get<CtBattlePassEvent>().ReachedStageNumber(), 2);
    EXPECT_THAT(TakeAnalytics("event_"), Contains(HasSubstr("\"battle_pass_stage\":2")));
    GoTo(Constants::Scene::GAMEPLAY);
    EXPECT_EQ(State("capture")["stage"], Json(2));
    EXPECT_GE(State("capture")["progress"].AsInteger(), 1100);

    Enter();
    SkipTime(3 * day);
    tester->Run(2);
    EXPECT_EQ(Record().run.ctAnalyticsData.currentEventNumber, 1);  // only the main map's scene ends the run
    const auto points = Get<LeaderboardEvent>().Board().GetMyMember().collectedCoins;
    Give("ct_currency_coins", 1'000'000);  // too late
    EXPECT_EQ(Get<CtBattlePassEvent>().ReachedStageNumber(), 2);
    EXPECT_EQ(Get<LeaderboardEvent>().Board().GetMyMember().collectedCoins, points);
    GoTo(Constants::Scene::GAMEPLAY);
    EXPECT_GT(State("capture")["forgotten"].AsInteger(), 0);
}

TEST_F(CaptureEconomyTest, WithoutARunTheSceneIsOverAtOnce) {
    config.gameEventJson = R"({"settings": {"CT": {"delay": 0, "duration": 86400, "startSector": 99}}})";
    Launch();
    Log::Capture log;
    Enter();
    EXPECT_TRUE(log.Contains("Couldn't start event timer!"));
    EXPECT_EQ(Get<GlobalEventTimer>().RemainingTime(), 0);
    GoTo(Constants::Scene::GAMEPLAY);
}

TEST_F(CaptureEconomyTest, OnlyNewLandOfThePlayerBringsAnAd) {
    ShownAds ads;
    extra = [&](Container& scene) { scene.Give<IAdsManager>(ads); };
    Enter();
    const Hex hex = std::ranges::find(Get<Map>().Tiles(), true, &HexTile::allowOpen)->hex;
    ads.shown.clear();
    Get<OpenHexCommand>().Capture(hex, "bot_1");
    Get<OpenHexCommand>().OpenHexForFree(hex);
    EXPECT_TRUE(ads.shown.empty());
    Get<OpenHexCommand>().OpenHexForFree(std::ranges::find(Get<Map>().Tiles(), false, &HexTile::open)->hex);
    EXPECT_THAT(ads.shown, ElementsAre("ad_interstitial_tile_open"));
    Quit();
}

TEST_F(CaptureEconomyTest, BoostersAreItsOwnAndBothLastAsLong) {
    Enter();
    Do("boost speed");
    Do("boost income");
    const float seconds = Record().speedBoosterTime;
    EXPECT_GT(seconds, 0);
    EXPECT_EQ(seconds, Record().incomeBoosterTime);
    GoTo(Constants::Scene::GAMEPLAY);
    EXPECT_FALSE(Get<BoosterFeature>().IsActiveSpeedBoost());
    GoTo(Constants::Scene::CAPTURE_TERRITORIES);
    EXPECT_TRUE(Get<BoosterFeature>().IsActiveSpeedBoost());
    EXPECT_LE(Record().speedBoosterTime, seconds);
}

TEST_F(CaptureEconomyTest, TheInvestorPaysCoinsOnceForOneAd) {
    ShownAds ads;
    extra = nullptr;
    Enter();
    Record().run.gpm = 3000;
    Do("next_investor");
    tester->Run(1);
    const auto offer = *Get<InvestorFeature>().CurrentInvestorRewardData();
    EXPECT_THAT(offer.ActiveRewardsWithBonus, ElementsAre(PriceAward{CtConstants::Resource::COIN, 6000}));
    const auto sign = [this] { return tester->Find("InvestorButton/Action").Get<Text>().text; };
    EXPECT_EQ(sign(), "<sprite name=ads>");
    Give("currency_skip_ticket", 1);
    EXPECT_EQ(sign(), "<sprite name=skipTicket>");
    const Amount before = Owned("ct_currency_coins");
    EXPECT_TRUE(Get<InvestorFeature>().ClaimRewards(offer).IsDone());
    EXPECT_TRUE(Get<InvestorFeature>().ClaimRewards(offer).IsRefused());
    EXPECT_GE(Owned("ct_currency_coins"), before + 6000);
    EXPECT_LT(Owned("ct_currency_coins"), before + 12000);
}

TEST_F(CaptureEconomyTest, EveryOwnerGetsACoinAndBotsStealSomeForTheRanking) {
    Enter();
    Record().run.gpm = 6000;
    Get<CtRuntimeVariables>().IsMapCoinDebugEnabled = true;
    Get<CtRuntimeVariables>().CountStealMapCoin = 2;
    auto& coins = Get<MapCoinsFeature>();
    Do("map_coin");
    const auto laid = coins.MapCoins();
    ASSERT_EQ(laid.size(), Record().run.botData.botData.size() + 1);
    for (auto& coin : laid) {
        EXPECT_GE(coin.award.amount, 3000);
        EXPECT_LE(coin.award.amount, 15000);
    }
    auto reserves = [this] {
        Amount sum = 0;
        for (auto& bot : Record().run.leaderBoardMemberData.GetBotsData()) sum += bot.TotalCollectedCoins();
        return sum;
    };
    tester->Run(4.5f);
    EXPECT_EQ(coins.MapCoins().size(), laid.size());
    const Amount before = reserves();
    std::vector<std::string> thieves;
    const auto stolen =
        coins.Removed.Connect([&](const MapCoin&, std::string_view thief) { thieves.emplace_back(thief); });
    tester->Run(1);
    EXPECT_THAT(thieves, ElementsAre(Not(""), Not(""))) << "testers see who it was";
    EXPECT_EQ(coins.MapCoins().size(), laid.size() - 2);
    EXPECT_GE(reserves(), before + 6000);
}

TEST_F(CaptureEconomyTest, UpgradesAreBoughtStageByStageAndStayForTheRun) {
    Enter();
    auto& item = Get<SoftUpgradesService>().AllUpgrades().front();
    ASSERT_EQ(item.MaxStage(), 3);
    EXPECT_TRUE(Get<SoftUpgradesService>().Check(item).IsRefused());
    Give("ct_currency_book", 1000);
    const Amount price = item.Price();
    Do(fmt::format("buy_upgrade {}", item.id));
    EXPECT_EQ(Owned("ct_currency_book"), 1000 - price);
    EXPECT_EQ(item.CurrentBonus(), item.amounts.At(0));
    EXPECT_THAT(TakeAnalytics("event_milestone_4"), Contains(HasSubstr("\"upgrade_progress\":33")));

    Get<SoftUpgradesService>().SetNextItemsFree(2);
    const Amount left = Owned("ct_currency_book");
    Do(fmt::format("buy_upgrade {}", item.id));
    EXPECT_EQ(Owned("ct_currency_book"), left);
    Kill();
    Launch();
    Enter();
    EXPECT_EQ(Get<SoftUpgradesService>().AllUpgrades().front().currentStage, 2);
    EXPECT_TRUE(Get<SoftUpgradesService>().IsItemFree(1));
}

TEST_F(CaptureEconomyTest, ASnapshotCountsAdvisorsAndFinishedUpgrades) {
    Enter();
    auto counts = [this] {
        const auto data = Get<AnalyticsDataAggregator>().GetLevelData();
        return std::pair(data["advisors_count"].AsInteger(), data["common_upgrades_count"].AsInteger());
    };
    Do("grant advisor_sara 1");  // an advisor with only a card doesn't count
    Do("item_level advisor_finn 1");
    Give("ct_currency_book", 100000);
    auto& item = Get<SoftUpgradesService>().AllUpgrades().front();
    for (int stage = 1; stage <= item.MaxStage(); ++stage) {
        EXPECT_THAT(counts(), Pair(1, 0));
        Do(fmt::format("buy_upgrade {}", item.id));
    }
    EXPECT_THAT(counts(), Pair(1, 1));
}

TEST_F(CaptureEconomyTest, AnAbsenceIsOfferedAndTimeOnTheMainMapCountsMore) {
    Enter();
    Record().run.gpm = 6000;
    GoTo(Constants::Scene::GAMEPLAY);
    tester->Run(90);
    GoTo(Constants::Scene::CAPTURE_TERRITORIES);
    const auto& balance = Record().run.offlineBalance;
    EXPECT_GT(balance.coins, 90 * 5 * 2 - 100);  // 10 coins a second: 1.25 percent of 100, times 8
    EXPECT_EQ(Record().run.offlineBonusTime, 0);
    const Amount coins = balance.coins;
    Kill();
    Launch();
    Enter();
    EXPECT_GE(Record().run.offlineBalance.coins, coins);
}

TEST_F(CaptureEconomyTest, FreePacksAreFilledUpEachDay) {
    Launch();
    constexpr auto pack = "mapwright_ct_roulette_token_free_pack";
    EXPECT_EQ(Owned(pack), 5);
    ASSERT_TRUE(Get<WalletService>().TryWithdraw({IdToGuidConverter::GetGuid(pack), 3}, "test"));
    Get<SaveService>().Commit();
    Kill();
    Launch();
    EXPECT_EQ(Owned(pack), 2);
    SkipTime(day);
    tester->Run(2);
    EXPECT_EQ(Owned(pack), 5);
    Get<WalletService>().Withdraw({IdToGuidConverter::GetGuid(pack), 1}, "test");
    ComeBackAfter(day);
    EXPECT_EQ(Owned(pack), 5);
}

}  // namespace
}  // namespace mapwright
