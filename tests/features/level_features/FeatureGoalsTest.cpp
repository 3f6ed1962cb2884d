#include "SmallGame.h"
#include "engine/data/Localization.h"
#include "features/goals/GoalService.h"
#include "features/goals/ui/GoalHintRunner.h"
#include "features/level_features/boosters/BoosterFeature.h"
#include "features/level_features/investor/ui/InvestorWindow.h"
#include "features/level_features/map_coins/MapCoinsFeature.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "features/rewards/ui/ChestWindow.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

using namespace testing;
using namespace GoalStrategy;

class FeatureGoalsTest : public Test, public SmallGame {
protected:
    FeatureGoalsTest() {
        softUpgrades = R"([{"id": 1, "type": "MapCoin", "x": 5, "price": 0, "currencyGuid": "currency_crystals"},
                           {"id": 2, "type": "MapCoin", "x": 5, "price": 1},
                           {"id": 3, "type": "MapCoin", "x": 5, "price": 1}])";
    }

    void SetGoals(std::vector<std::string_view> types) {
        LevelGoalInfo level;
        for (int id = 1; auto type : types)
            level.goalInfos.push_back({.id = id++, .type = std::string(type), .targetValueN = 3});
        goals = WriteJson(level);
    }
    static std::vector<std::pair<Amount, Amount>> Progress(auto& level) {
        std::vector<std::pair<Amount, Amount>> progress;
        for (auto& goal : level.template Get<GoalService>().Chain().CurrentGoals())
            progress.emplace_back(goal->Progress(), goal->Target());
        return progress;
    }
    static Hex LayCoin(auto& level) {
        level.template Get<SavedGpm>().gpm = 100;
        level.template Get<Signals>().template Get<DebugCreateMapCoinSignal>().Raise({});
        return level.template Get<MapCoinsFeature>().MapCoins().back().hex;
    }
    GoalItem& Goal() { return *Get<GoalService>().Chain().CurrentGoals().at(0); }
    void ShowHintOf(std::string_view type) {
        SetGoals({type});
        Start();
        ShowHint();
    }
    void ShowHint() {
        Get<GoalHintRunner>().ShowHint(Goal());
        Play(2);
    }
    bool IsHandAt(Vec2 point) { return (game->tester.Find("TapHand").StagePoint() - point).Length() < 40; }
    bool IsHandOn(std::string_view name) { return IsHandAt(game->tester.Find(name).StagePoint()); }
};

TEST_F(FeatureGoalsTest, UpgradesAndCoinsAreCountedRightAcrossARestart) {
    SetGoals({BUY_ALL_SOFT_UPGRADES, BUY_SOFT_UPGRADE_N_TIMES, COLLECT_N_MAP_COINS});
    auto* level = &Load();
    for (int id : {1, 2}) ASSERT_EQ(level->Get<SoftUpgradesService>().TryBuyItem({.id = id}), Refusal::None);
    level->Get<MapCoinsFeature>().CollectCoin(LayCoin(*level));
    EXPECT_THAT(Progress(*level), ElementsAre(Pair(1, 2), Pair(2, 3), Pair(1, 3)));
    level = &Load();
    EXPECT_THAT(Progress(*level), ElementsAre(Pair(1, 2), Pair(2, 3), Pair(1, 3)));
    level->Get<MapCoinsFeature>().CollectCoin(LayCoin(*level));
    ASSERT_EQ(level->Get<SoftUpgradesService>().TryBuyItem({.id = 3}), Refusal::None);
    EXPECT_THAT(Progress(*level), ElementsAre(Pair(2, 2), Pair(3, 3), Pair(2, 3)));
}

TEST_F(FeatureGoalsTest, AQuestCountsOnlyTheUpgradesSinceItBegan) {
    Start();
    auto& upgrades = Get<SoftUpgradesService>();
    ASSERT_EQ(upgrades.TryBuyItem({.id = 2}), Refusal::None);
    GoalChainRecord record;
    GoalChain quests({.variant = sinceGoalBegan}, record, Get<GoalChain::Services>());
    quests.Restart({{.id = 1, .type = std::string(BUY_SOFT_UPGRADE_N_TIMES), .targetValueN = 5}});
    upgrades.StartLogic();
    EXPECT_EQ(quests.FirstGoal()->Progress(), 0) << "what works again at a start is no purchase";
    ASSERT_EQ(upgrades.TryBuyItem({.id = 1}), Refusal::None);
    EXPECT_EQ(quests.FirstGoal()->Progress(), 1);

    Get<GoalHintRunner>().ShowHint(*quests.FirstGoal());
    Play(2);
    EXPECT_TRUE(IsHandOn("Upgrade[0]/Buy"));
}

TEST_F(FeatureGoalsTest, AllUpgradesAreBoughtWhereAllCostCrystals) {
    softUpgrades = R"([{"id": 1, "type": "MapCoin", "x": 5, "price": 9, "currencyGuid": "currency_crystals"}])";
    SetGoals({BUY_ALL_SOFT_UPGRADES});
    Start();
    EXPECT_THAT(Progress(*this), ElementsAre(Pair(0, 0)));
    EXPECT_TRUE(Goal().IsCompleted());
}

TEST_F(FeatureGoalsTest, AChestCountsWhenItsWindowHasClosed) {
    SetGoals({OPEN_N_CHESTS});
    Start();
    Get<Commands>().Run("reward common_chest 2");
    Play(1);
    EXPECT_THAT(Progress(*this), ElementsAre(Pair(0, 3)));
    for (int taps = 0; taps < 60 && Get<Navigator>().TryGetTopScreen<ChestWindow>(); ++taps) {
        game->tester.Tap(Vec2{540, 960});
        Play(1);
    }
    EXPECT_THAT(Progress(*this), ElementsAre(Pair(2, 3)));
}

TEST_F(FeatureGoalsTest, EveryStartOfABoosterCountsAndTheHintLeadsToItsButton) {
    ShowHintOf(ACTIVATE_N_BOOSTER);
    EXPECT_TRUE(IsHandOn("SpeedButton"));
    Get<BoosterFeature>().ClickSpeedButton();
    Get<BoosterFeature>().ClickSpeedButton();
    EXPECT_THAT(Progress(*this), ElementsAre(Pair(2, 3)));
}

TEST_F(FeatureGoalsTest, TheHintForUpgradesPassesOverThoseForCrystalsWhileThereAreOthers) {
    ShowHintOf(BUY_SOFT_UPGRADE_N_TIMES);
    EXPECT_TRUE(IsHandOn("Upgrade[1]/Buy"));
    for (int id : {2, 3}) ASSERT_EQ(Get<SoftUpgradesService>().TryBuyItem({.id = id}), Refusal::None);
    Get<Navigator>().CloseAll();
    Play(1);
    ShowHint();
    EXPECT_TRUE(IsHandOn("Upgrade[0]/Buy"));
}

TEST_F(FeatureGoalsTest, TheHintForAllUpgradesPassesOverThemToo) {
    ShowHintOf(BUY_ALL_SOFT_UPGRADES);
    EXPECT_TRUE(IsHandOn("Upgrade[1]/Buy"));
}

TEST_F(FeatureGoalsTest, TheHintForCoinsWaitsForOne) {
    SetGoals({COLLECT_N_MAP_COINS});
    Start();
    EXPECT_EQ(Localized(Goal().CheckHint().reason), "Coins turn up while cities earn");
    const Hex oldest = LayCoin(*this);
    LayCoin(*this);
    ShowHint();
    EXPECT_TRUE(IsHandAt(game->PointOf(oldest)));
}

TEST_F(FeatureGoalsTest, TheHintForChestsLeadsIntoTheShop) {
    ShowHintOf(OPEN_N_CHESTS);
    const auto cell = Get<Anchors>().Find("common_chest_cell");
    EXPECT_TRUE(cell && IsHandAt(cell->StagePoint()));
}

TEST_F(FeatureGoalsTest, TheHintForAdsCallsTheInvestor) {
    ShowHintOf(WATCH_REWARD_N_TIMES);
    EXPECT_TRUE(Get<Navigator>().TryGetTopScreen<InvestorWindow>());
}

}  // namespace
}  // namespace mapwright
