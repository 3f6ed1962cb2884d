#include "BuiltInConfig.h"
#include "PassGame.h"
#include "Replaced.h"
#include "features/level_features/map_coins/MapCoinsFeature.h"
#include "services/persistence/DatabaseService.h"
#include "world/map/Map.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr auto boostOffer = "mapwright_offer_double_gold_miner";

TEST(BattlePassConfigTest, StagesAndChestsFollowTheProgress) {
    const Files files;
    const BattlePassConfigProvider pass(BuiltInConfig(files), files);
    ASSERT_EQ(pass.Table().StageCount(), 22);
    EXPECT_EQ(pass.Table().RewardOf({21, 3}), (RewardData{IdToGuidConverter::GetGuid("currency_crystals"), 225}));
    EXPECT_EQ(pass.CompletedStages(0), 1);
    EXPECT_EQ(pass.CompletedStages(7), 2);
    EXPECT_EQ(pass.GetStageInfo(2, 7), (BattlePassStageInfo{2, 2, 5}));
    EXPECT_EQ(pass.GetStageInfo(3, 7), (BattlePassStageInfo{3, -3, 20}));
    EXPECT_EQ(pass.GetStageInfo(21, 559), (BattlePassStageInfo{21, 39, 40}));
    EXPECT_EQ(pass.GetCycledStageInfo(100, 0), (CycledStageInfo{22, 0, 30, 0}));
    EXPECT_EQ(pass.GetCycledStageInfo(655, 1), (CycledStageInfo{23, 5, 30, 2}));
    EXPECT_EQ(pass.GetCycledStageInfo(655, 1).Upcoming().StageNumber(), 26);
}

TEST(BattlePassConfigTest, ADocumentOfNoUseGivesWayToTheShippedOne) {
    const Files files;
    auto config = BuiltInConfig(files);
    const auto tuned = Replaced(config.battlePassConfigJson, "259200", "60");
    config.battlePassConfigJson = tuned;
    EXPECT_EQ(BattlePassConfigProvider(config, files).RewardConfig().boostDuration, 60);

    for (auto [old, with] : {std::pair{R"("neededProgress": 30)", R"("neededProgress": 0)"},
                             {"[2]", "[0]"},
                             {"[2]", "[]"},
                             {R"("0": [)", R"("1": [)"},
                             {R"("44": [)", R"("4": [)"},
                             {R"("Coin")", R"("Gem")"},
                             {R"(, {"Guid": "mapwright_coin_pack2", "Amount": 2})", ""},
                             {"{", ""}}) {
        config.battlePassConfigJson = Replaced(tuned, old, with);
        Log::Capture log;
        EXPECT_EQ(BattlePassConfigProvider(config, files).RewardConfig().boostDuration, 259200) << old;
        EXPECT_EQ(log.Take().size(), 1u) << old;
    }

    const Log::Capture log;
    config.battlePassConfigJson =
        Replaced(tuned, R"("stageRewards": {)", R"("stageRewards": {"0": [[{}], [{}], [{}, {}]]}, "": {)");
    EXPECT_EQ(BattlePassConfigProvider(config, files).RewardConfig().boostDuration, 259200) << "no stage has a reward";
}

// A later version that knows the reward must find every claim where this one has left it.
TEST(BattlePassConfigTest, ARewardThatThisVersionLacksLeavesItsPlaceEmpty) {
    const Files files;
    auto config = BuiltInConfig(files);
    const BattlePassConfigProvider whole(config, files);
    config.battlePassConfigJson = Replaced(config.battlePassConfigJson, "currency_stars", "currency_moons");
    Log::Capture log;
    const BattlePassConfigProvider pass(config, files);
    EXPECT_EQ(log.Take().size(), 1u);

    const PassStanding all{pass.Table().StageCount(), {0b1111}, pass.Table(), {}};
    int missing = 0;
    for (int stage = 0; stage < whole.Table().StageCount(); ++stage)
        for (int column = 0; column < battlePassColumns; ++column) {
            const PassCell cell{stage, column};
            if (all.CanClaim(cell))
                EXPECT_EQ(pass.Table().RewardOf(cell), whole.Table().RewardOf(cell)) << stage;
            else
                ++missing;
        }
    EXPECT_EQ(missing, 1);

    config.battlePassConfigJson = Replaced(config.battlePassConfigJson, R"("rewards": [)", R"("prizes": [)");
    const auto chests = BattlePassConfigProvider(config, files).GetCycledStageInfo(655, 1);
    EXPECT_EQ(chests, (CycledStageInfo{23, 5, 30, 0})) << "chests wait too";
}

struct CoinsOfAHundred final : IMapCoinRules {
    std::vector<std::vector<Hex>> GroupHexes(const std::vector<Hex>& free) override { return {{free.front()}}; }
    float CalculateAward(float) override { return 100; }
};

class BattlePassTest : public PassGame {
protected:
    BattlePassTest() {
        extra = [](Container& scene) { scene.Bind<CoinsOfAHundred>().As<IMapCoinRules>(); };
    }

    // Lays a coin, picks it up and returns what it paid.
    Amount CollectCoin() {
        auto& map = Get<Map>();
        for (Hex hex : map.GetEmptyClosedCells())
            if (map.At(hex).allowOpen) map.Open(hex);
        Do("map_coin");
        const auto before = Owned("currency_coins");
        auto& coins = Get<MapCoinsFeature>();
        if (!coins.MapCoins().empty()) coins.CollectCoin(coins.MapCoins().back().hex);
        return Owned("currency_coins") - before;
    }
};

TEST_F(BattlePassTest, APassBeginsOnceAndGoesOnAfterAKill) {
    BeginPass();
    EXPECT_THAT(TakeAnalytics("battle_pass"), ElementsAre("battle_pass_unlocked Coin_1", "battle_pass_started Coin_1",
                                                          "battle_pass_progress 1 600 Coin_1 free"));
    const auto crystals = Crystals();
    Pass().AddProgress(60);
    Buy(BattlePassConstants::OfferIds::SILVER_LANE);
    EXPECT_EQ(OfPass("claimable"), Json(12));
    EXPECT_TRUE(Pass().TryClaim({0, 1}, {}).IsDone());
    EXPECT_THAT(
        TakeAnalytics("battle_pass"),
        ElementsAre(
            "battle_pass_progress 2 600 Coin_1 free", "battle_pass_upgrade 6 600 Coin_1 silver",
            R"(battle_pass_reward_taken 1 600 Coin_1 {"reward_line":"free,silver","reward_for":"silver","index":0})"));
    EXPECT_THAT(*Get<DatabaseService>().TryReadRaw("battlePass"),
                testing::HasSubstr(R"(\"collectedRewardIds\":[\"reward_0_1\"])"));

    Kill();
    Launch();
    EXPECT_THAT(TakeAnalytics("battle_pass"), IsEmpty());
    EXPECT_EQ(Crystals(), crystals + 90);
    EXPECT_EQ(OfPass("claimable"), Json(11));
    for (PassCell cell : {PassCell{0, 1}, {0, 2}, {6, 0}, {-1, 0}, {0, 4}})
        EXPECT_TRUE(Pass().TryClaim(cell, {}).IsRefused());
    EXPECT_EQ(Pass().Data().totalActiveDays, 1);
    ComeBackAfter(day);
    EXPECT_EQ(Pass().Data().totalActiveDays, 2);
}

TEST_F(BattlePassTest, WhatWasLeftIsKeptOnceAndTheNextPassStartsEmpty) {
    BeginPass(600);
    Buy(BattlePassConstants::OfferIds::SILVER_LANE);
    Buy(BattlePassConstants::OfferIds::GOLD_LANE);
    const auto calendar = *Get<DatabaseService>().TryReadRaw("gameEvent");
    told.Take();
    SkipTime(7 * day);
    EXPECT_THAT(
        TakeAnalytics("battle_pass"),
        ElementsAre(R"(battle_pass_result 23 0 Coin_1 {"lvl":22,"renew_lvl":1,"reward_line":"free,silver,gold",)"
                    R"("active_days":1,"total_days":7})"));
    EXPECT_EQ(OfPass("forgotten"), Json(89));
    EXPECT_TRUE(Pass().TryClaimAll({}).IsRefused());
    EXPECT_TRUE(Pass().TryClaimChests({}).IsRefused());

    Kill({{"gameEvent", calendar}});  // as if the calendar had missed the end
    Launch();
    EXPECT_EQ(OfPass("forgotten"), Json(89));
    EXPECT_EQ(State("events")["BP"]["state"], Json("waiting"));

    SkipTime(day);
    EXPECT_EQ(State("pass"), *Json::Parse(R"({"number": 2, "progress": 0, "claimable": 1, "takenChests": 0,
                                              "silver": false, "gold": false, "boost": false, "forgotten": 89})"));
    SkipTime(7 * day);
    EXPECT_EQ(OfPass("forgotten"), Json(90));
}

TEST_F(BattlePassTest, CoinsAdvanceThePassAndTheBoostDoublesThemUntilItsEnd) {
    BeginPass(4);
    told.Take();
    EXPECT_EQ(CollectCoin(), 100);
    EXPECT_THAT(TakeAnalytics("battle_pass"),
                ElementsAre("battle_pass_progress 2 600 Coin_1 free",
                            R"(battle_pass_coin_collected 2 600 Coin_1 )"
                            R"({"coins_collected":5,"max_coins_on_step":5,"total_coins_collected":5})"));

    Buy(boostOffer);
    Buy(boostOffer);
    EXPECT_EQ(CollectCoin(), 300);
    EXPECT_EQ(Pass().Data().progress, 7);

    ComeBackAfter(10 * hour);
    EXPECT_EQ(CollectCoin(), 300);
    SkipTime(3 * day);
    EXPECT_EQ(CollectCoin(), 100);
    EXPECT_EQ(Pass().Data().progress, 10);
}

TEST_F(BattlePassTest, TheBoostEndsWithItsPassAndTheNextPassInTheSceneWatchesItsOwn) {
    BeginPass();
    SkipTime(6 * day);
    Buy(boostOffer);
    SkipTime(day);
    EXPECT_EQ(CollectCoin(), 100);

    SkipTime(day);
    Buy(boostOffer);
    EXPECT_EQ(OfPass("boost"), Json(true));
    SkipTime(3 * day);
    EXPECT_EQ(OfPass("boost"), Json(false));
}

TEST_F(BattlePassTest, ABoostIsAsLongAsItWasWhenItWasBoughtAndIsNotSoldForItsLastHours) {
    BeginPass();
    Buy(boostOffer);
    const auto end = Pass().Data().boostEndTime;
    config.battlePassConfigJson = Replaced(config.battlePassConfigJson, "259200", "86400");
    ComeBackAfter(hour);
    EXPECT_EQ(Pass().Data().boostEndTime, end);
    SkipTime(5 * day);
    EXPECT_TRUE(Pass().IsBoostWorthBuying());
    SkipTime(day);
    EXPECT_FALSE(Pass().IsBoostWorthBuying());
    config.battlePassConfigJson =
        Replaced(config.battlePassConfigJson, "\"boostDuration\": 86400", "\"boostDuration\": 3600");
    ComeBackAfter(hour);
    EXPECT_TRUE(Pass().IsBoostWorthBuying());
    config.battlePassConfigJson = Replaced(config.battlePassConfigJson, "\"boostDuration\": 3600,", "");
    ComeBackAfter(60);
    EXPECT_FALSE(Pass().IsBoostWorthBuying()) << "it would last no time at all";
}

TEST_F(BattlePassTest, ALostCalendarCostsThePassNothing) {
    BeginPass(60);
    Buy(BattlePassConstants::OfferIds::GOLD_LANE);
    ASSERT_TRUE(Pass().TryClaim({0, 0}, {}).IsDone());
    const auto before = State("pass");
    Kill({{"gameEvent", "{}"}});
    Launch();
    EXPECT_EQ(State("pass"), before);

    SkipTime(7 * day);
    auto unmarked = Replaced(*Get<DatabaseService>().TryReadRaw("battlePass"), "isFinished", "isOld");
    Kill({{"battlePass", unmarked}});
    ComeBackAfter(day);
    EXPECT_EQ(OfPass("number"), Json(2)) << "it has paid out, as an older save tells it";
}

TEST_F(BattlePassTest, ADamagedRecordCostsALogLineAndKeepsWhatFits) {
    BeginPass();
    Log::Capture log;
    Kill({{"battlePass", R"({"currentId": "Coin", "forgottenRewardsData": {"rewards": [
        {"Guid": "common_chest", "Amount": 4000000000}, {"Guid": "currency_stars", "Amount": 3}]},
        "stateData": {"stateDataJson": "{'progress': 10, 'collectedRewardIds': ['reward_1_4', 'reward_0_9999', '']}"}})"}});
    Launch();
    EXPECT_THAT(log.Take(), testing::Not(IsEmpty()));
    EXPECT_EQ(OfPass("claimable"), Json(2));
    EXPECT_EQ(OfPass("forgotten"), Json(1));

    Kill({{"battlePass", "{}"}});
    Launch();
    EXPECT_TRUE(log.Contains("There is no pass"));
    EXPECT_TRUE(Pass().IsRunning());
}

}  // namespace
}  // namespace mapwright
