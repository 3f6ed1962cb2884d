#include "GoalLists.h"
#include "SmallLevel.h"
#include "engine/base/Log.h"
#include "world/levels/GoalInfoProvider.h"

namespace mapwright {
namespace {

using namespace GoalStrategy;

class GoalInfoTest : public testing::Test, public SmallLevel {
protected:
    std::vector<GoalInfo> Scaled() { return Load().Get<GoalInfoProvider>().ScaledGoals(); }
};

TEST_F(GoalInfoTest, TheTunedListOfALevelComesBeforeItsFileAndRocketGoalsComeLast) {
    goals = ListOf({TestGoal(9)});
    config.levelGoalsJson = R"({"Other": {"goalInfos": 7}, "Small": {"isEpicChest": "true", "goalInfos": [
        {"id": "4", "type": "SendNResourcesToRocket", "resourceType": "resource_tree", "targetValueN": "30",},
        {"id": 7, "type": "OpenAllHexes", "reward": {"isChest": "true"}, "unheardOf": 1}]}})";
    Log::Capture log;
    auto& provider = Load().Get<GoalInfoProvider>();
    EXPECT_TRUE(log.Contains("levelGoalsJson: goalInfos: 1: nothing is called \"unheardOf\" here (line 3)"));
    ASSERT_EQ(provider.CurrentLevelGoals().size(), 2u);
    EXPECT_TRUE(provider.CurrentLevelGoals()[0].reward.isChest);
    EXPECT_TRUE(provider.IsEpicChest());
    EXPECT_EQ(provider.RocketTasks(), (std::vector<PriceAward>{{ReadableIds::FromReadable("resource_tree"), 30}}));

    config.levelGoalsJson = R"({"Other": {}})";
    Close();
    EXPECT_EQ(Scaled().at(0).id, 9);
    for (auto* mistake :
         {"[", "[]}}", R"([{"id": 3}]}})",
          R"([{"id": 3, "type": "OpenAllHexes", "reward": {"amount": 5, "curency": "currency_coins"}}]}})",
          R"([{"id": 3, "type": "OpenAllHexes", "reward": {"currency": "currency_coins"}},
                              {"id": 4, "type": "OpenAllHexes", "reward": {"isChest": true}}]}})"}) {
        config.levelGoalsJson = std::string(R"({"Small": {"goalInfos": )") + mistake;
        Close();
        EXPECT_EQ(Scaled().at(0).id, 9);
    }
    EXPECT_TRUE(log.Contains("levelGoalsJson can't be read"));
}

TEST_F(GoalInfoTest, WhileNoTrainsRunNobodyIsAskedForWhatOnlyTheyCanBring) {
    goals = R"({"goalsByTrain": [2, 4], "goalInfos": [
        {"id": 1, "type": "OpenAllHexes"}, {"id": 2, "type": "SellResourceNTimesToCity", "resourceType": "resource_cane"},
        {"id": 3, "type": "SendNResourcesToRocket", "resourceType": "resource_tree", "targetValueN": 30},
        {"id": 4, "type": "SendNResourcesToRocket", "resourceType": "resource_cane", "targetValueN": 60}]})";
    EXPECT_EQ(Load().Get<GoalInfoProvider>().CurrentLevelGoals().size(), 4u);
    config.isRailroadFeatureEnabled = 0;
    Close();
    Log::Capture log;
    auto& provider = Load().Get<GoalInfoProvider>();
    EXPECT_EQ(provider.CurrentLevelGoals().size(), 2u);
    EXPECT_EQ(provider.RocketTasks().size(), 1u);
}

TEST_F(GoalInfoTest, RewardsAreCappedAsShippedWhereTheDocumentIsOfNoUse) {
    const struct {
        std::string caps, currency;
        Amount written, paid;
    } cases[] = {{config.levelGoalsRewardSettingsJson, "currency_crystals", 12, 10},
                 {config.levelGoalsRewardSettingsJson, "currency_skip_ticket", 70, 70},
                 {R"({"maxCrystalAmount": 0})", "currency_crystals", 12, 12},
                 {R"({"maxCoinAmount": 20000000})", "currency_coins", 16'777'217, 16'777'216},
                 {"", "currency_stars", 70, 50},
                 {"{]", "currency_coins", 150'000, 150'000}};
    Log::Capture log;
    for (auto& [caps, currency, written, paid] : cases) {
        config.levelGoalsRewardSettingsJson = caps;
        goals = ListOf({{.id = 1, .type = "OpenAllHexes", .reward = {.amount = written, .currency = currency}}});
        EXPECT_EQ(Scaled().at(0).reward.amount, paid) << caps << currency;
    }
    EXPECT_TRUE(log.Contains("levelGoalsRewardSettingsJson"));
}

TEST_F(GoalInfoTest, CoinsGrowWithThePlayersLevelsAfterTheCap) {
    auto rich = TestGoal(1, RECEIVE_CITY_INCOME, 1000), plain = TestGoal(2, OPEN_N_HEXES, 1000);
    rich.reward.amount = 150'000;
    plain.reward.currency = "currency_crystals";
    config.levelGoalsJson = fmt::format("{{\"Small\": {}}}", ListOf({rich, plain}));
    const PriceIncrementDataLayer later(config, Files(), {30, 30});
    ASSERT_GT(later.GetGoalCoinReward(), 1);
    const auto scaled = GoalInfoProvider({.name = "Small"}, config, Files(), later).ScaledGoals();
    EXPECT_EQ(scaled[0].reward.amount, Truncate(100'000.f * later.GetGoalCoinReward()));
    EXPECT_EQ(scaled[0].targetValueN, Truncate(1000.f * later.GetGoalCollectCoinTask()));
    EXPECT_EQ(scaled[1].reward.amount, 10);
    EXPECT_EQ(scaled[1].targetValueN, 1000);

    auto staged = TestGoal(3, EARN_N_COIN, 333);
    staged.goalCustomInfo = {.rewards = {{.amount = 333, .currency = "currency_coins"}}, .targetValueN = {100}};
    AddPriceIncrement(staged, 1.5f, 2);
    EXPECT_EQ(staged.goalCustomInfo->rewards[0].amount, 499);
    EXPECT_EQ(staged.goalCustomInfo->targetValueN[0], 200);
}

TEST(GoalRecords, KeepTheirKeysAndOrder) {
    GoalUserData level;
    level.activeGoals = {{7, R"({"a":"b"})"}, {2, "{}"}};
    level.completedIds = {1};
    EXPECT_EQ(WriteJson(level), R"({"activeGoals":[{"Key":7,"Value":"{\"a\":\"b\"}"},{"Key":2,"Value":"{}"}],)"
                                R"("isChestOpened":false,"completedIds":[1]})");
    CtGoalUserData event;
    event.currentLevelName = "Ct 1";
    EXPECT_EQ(WriteJson(event), R"({"currentLevelName":"Ct 1","activeGoals":[],"completedGoalsCount":0})");

    const GoalKind kind;
    auto staged = TestGoal(1);
    staged.goalCustomInfo = {.targetValueN = {1}};
    EXPECT_EQ(GoalItem(kind, staged).Serialize(),
              R"({"strategiesData":[{"isCompleted":false,"progressValue":0,"activeTime":0,"completionTime":0,)"
              R"("isCompletedTracked":false,"id":"EarnNStars"},{"id":"GoalWithStage","currentStage":0,)"
              R"("isCurrentStageCompleted":false,"currentProgress":0}]})");
    const auto lists = ReadJson<CtLevelGoalInfoMap>(R"({"goalMap": {"Ct 1": {"cycleStartNumber": "5"}}})");
    EXPECT_EQ(lists.goalMap.at("Ct 1").cycleStartNumber, 5);
}

}  // namespace
}  // namespace mapwright
