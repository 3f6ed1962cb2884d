#include "CaptureGame.h"
#include "engine/data/Localization.h"
#include "engine/widgets/Visuals.h"
#include "features/goals/GoalService.h"
#include "services/core/ids/ResourceIds.h"
#include "shell/overlays/BuildingPopup.h"
#include "world/connections/DragCamera.h"
#include "world/connections/MapUserInput.h"
#include "world/economy/AdsService.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/UpgradeBuildingCommand.h"

namespace mapwright {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

// Plays in the event's own scene, whose levels all have the goals of the test.
class CaptureGoalsTest : public CaptureGame {
protected:
    void EnterWith(std::string_view goals, int cycleStart = 1) {
        auto document = *Json::Parse(config.captureTerritoriesConfigJson);
        const auto list =
            *Json::Parse(fmt::format(R"({{"goalInfos": [{}], "cycleStartNumber": {}}})", goals, cycleStart));
        auto levels = Json::Object();
        for (int number = 1; number <= 6; ++number) levels.Set(fmt::format("CT Level {}", number), list);
        document.Set("goalConfig", Json::Object({{"goalMap", levels}}));
        config.captureTerritoriesConfigJson = document.Write();
        Launch();
        Enter();
        told.Take();
    }
    static std::string Goal(int id, std::string_view type, std::string_view more = R"("targetValueN": 3)") {
        return fmt::format(
            R"({{"id": {}, "type": "{}", {}, "reward": {{"currency": "ct_currency_stars", "amount": 20}}}})", id, type,
            more);
    }

    std::vector<int> Running() {
        std::vector<int> ids;
        for (auto& goal : Get<IGoalService>().Chain().CurrentGoals()) ids.push_back(goal->Id());
        return ids;
    }
    GoalItem& Item(int id) { return *Get<IGoalService>().Chain().FindRunning(id); }
    void Finish(int id) {
        Do(fmt::format("complete_goal {}", id));
        Do(fmt::format("claim_goal {}", id));
    }

    Building& First(auto condition) {
        for (auto& building : Get<Buildings>().All())
            if (condition(building)) return building;
        throw std::logic_error("The level has no such building");
    }
    static std::string NameOf(const Building& building) {
        return std::string(IdToGuidConverter::GetId(building.data->guid.Text()));
    }
    bool IsOwnedByPlayer(const Building& building) {
        return Get<MapRules>().IsOwnedByPlayer(Get<Map>().At(building.hex));
    }
    Building& Own(BuildingTypes kind) {
        return First([&](auto& building) { return building.Type() == kind && IsOwnedByPlayer(building); });
    }
    void Capture(Hex hex, std::string_view owner) { Do(fmt::format("capture {} {} {}", hex.q, hex.r, owner)); }
    // Captures the land around each building of this name. Otherwise a hint would lead to the next hex on the way.
    void ReachAll(std::string_view name) {
        std::vector<Hex> around;
        for (auto& building : Get<Buildings>().All())
            if (NameOf(building) == name)
                for (Hex hex : Hex::Ring(building.hex, 1))
                    if (auto* tile = Get<Map>().Find(hex); tile && !tile->isHome) around.push_back(hex);
        for (Hex hex : around) Capture(hex, CtConstants::Global::PLAYER_ID);
    }
    // Opens the next hex that the player may open, with a finger on the map.
    Hex OpenNextHex() {
        const auto tiles = Get<Map>().Tiles();
        const Hex hex = std::ranges::find(tiles, true, &HexTile::allowOpen)->hex;
        Get<WalletService>().Coin().Set(100'000);
        Get<DragCamera>().MoveCameraToHex(hex);
        tester->Run(0.2f);
        tester->Tap(Get<DragCamera>().MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex)).point);
        tester->Run(0.2f);
        return hex;
    }
    // Taps the first goal's hint, and describes what the player then sees.
    std::string Hint() {
        Tap("GoalsButton");
        Tap("HintButton");
        tester->Run(2.5f);
        std::string words;
        if (auto* building = Get<BuildingPopup>().Shown()) words = "popup " + NameOf(*building);
        if (tester->CanSee("TapHand")) {
            auto& camera = Get<DragCamera>().MainCamera();
            hintedHex = hexLayout.PixelToHex(camera.ScreenToGround(tester->Find("TapHand").StagePoint())).HexRound();
            auto* building = Get<Buildings>().TryGetBuilding(hintedHex);
            words += fmt::format("{}hand {}", words.empty() ? "" : ", ",
                                 building && Get<BuildingPopup>().Shown() == nullptr ? NameOf(*building) : "there");
        }
        EXPECT_TRUE(Get<DragCamera>().IsCameraMoveAvailable() && !Get<MapUserInput>().AllowedDownHex());
        return words;
    }
    Hex ShownHex() {
        auto& camera = Get<DragCamera>().MainCamera();
        return hexLayout.PixelToHex(camera.ScreenToGround(camera.screen / 2)).HexRound();
    }
    Hex hintedHex;  // under the hand
};

TEST_F(CaptureGoalsTest, ARaisedAdvisorCountsAndNoneIsRaisedAtTheStart) {
    EnterWith(Goal(1, "UpgradeAnyInventoryItemNTimes", R"("targetValueN": 1)") + ", " +
              Goal(2, "UpgradeAnyAdvisorNTimes", R"("targetValueN": 1)"));
    EXPECT_FALSE(Item(1).IsCompleted());
    Do("grant advisor_finn 50");
    Give("ct_currency_stars", 5000);
    Do("upgrade_item advisor_finn");
    tester->Run(1);
    EXPECT_TRUE(Item(1).IsCompleted());

    // The village's advisors have a goal of their own.
    EXPECT_FALSE(Item(2).IsCompleted());
    Do("item_level advisor_guard 1");
    EXPECT_TRUE(Item(2).IsCompleted());
}

TEST_F(CaptureGoalsTest, FourGoalsRunAndThoseOfTheCycleComeAgain) {
    std::string goals;
    for (int id = 1; id <= 10; ++id) goals += (id > 1 ? ", " : "") + Goal(id, "OpenNHexes");
    EnterWith(goals, 5);
    EXPECT_THAT(Running(), ElementsAre(1, 2, 3, 4));
    Finish(1);
    EXPECT_THAT(Running(), ElementsAre(2, 3, 4, 5));
    for (int id : {2, 3, 4}) Finish(id);
    EXPECT_EQ(Get<IGoalService>().CompletedGoalsCount(), 4);
    EXPECT_TRUE(Get<IGoalService>().AreGoalsCycled());
    for (int id : {5, 6, 7}) Finish(id);
    EXPECT_THAT(Running(), ElementsAre(8, 9, 10, 5));
    Finish(8);
    EXPECT_THAT(Running(), ElementsAre(9, 10, 5, 6));

    // A kill right after a claim loses nothing, and pays nothing again.
    const Amount stars = Owned("ct_currency_stars");
    Kill();
    Enter();
    EXPECT_THAT(Running(), ElementsAre(9, 10, 5, 6));
    EXPECT_EQ(Get<IGoalService>().CompletedGoalsCount(), 8);
    EXPECT_EQ(Owned("ct_currency_stars"), stars);
    EXPECT_EQ(stars, 8 * 20);
}

TEST_F(CaptureGoalsTest, OnlyWhatThePlayerDoesCounts) {
    EnterWith(Goal(1, "OpenNHexes") + ", " + Goal(2, "OpenNBuildings") + ", " +
              Goal(3, "OpenBuilding", R"("targetValueN": 9, "buildingNType": "forest")") + ", " +
              Goal(4, "LevelUpBuilding", R"("targetValueN": 3, "buildingNType": "forest")"));
    const auto forests = std::ranges::count_if(Get<Buildings>().All(), [&](auto& building) {
        return NameOf(building) == "forest" && IsOwnedByPlayer(building);
    });
    EXPECT_EQ(Item(3).Progress(), forests);

    OpenNextHex();
    EXPECT_EQ(Item(1).Progress(), 1);
    auto& forest = First([&](auto& building) { return NameOf(building) == "forest" && !IsOwnedByPlayer(building); });
    Capture(forest.hex, "bot_1");
    EXPECT_EQ(Item(1).Progress(), 1);
    EXPECT_EQ(Item(3).Progress(), forests);
    Get<OpenHexCommand>().OpenHexForFree(forest.hex);  // taken from the rival
    EXPECT_EQ(Item(1).Progress(), 2);
    EXPECT_GE(Item(2).Progress(), 1);
    EXPECT_EQ(Item(3).Progress(), forests + 1);

    // The best of the player's forests counts. If a rival takes it, that shows at the next count, and the goal is open
    // again.
    while (forest.level < 3) {
        Get<WalletService>().Coin().Set(1'000'000);
        if (Get<UpgradeBuildingCommand>().TryUpgradeBuilding(forest, UpgradePayment::Free).IsRefused()) break;
    }
    ASSERT_EQ(forest.level, 3);
    EXPECT_TRUE(Item(4).IsCompleted());
    Capture(forest.hex, "bot_1");
    EXPECT_TRUE(Item(4).IsCompleted());
    (void)Get<UpgradeBuildingCommand>().TryUpgradeBuilding(Own(BuildingTypes::Mine), UpgradePayment::Free);
    EXPECT_FALSE(Item(4).IsCompleted());
    EXPECT_FALSE(Item(4).IsClaimable());
}

TEST_F(CaptureGoalsTest, CurrenciesAndUpgradesAreCountedAsTheEventKnowsThem) {
    EnterWith(Goal(1, "AccumulateNCoins", R"("targetValueN": 5000)") + ", " + Goal(2, "SpendNRoyalMachineTokens") +
              ", " + Goal(3, "BuyAllSoftUpgrades") + ", " + Goal(4, "BuySoftUpgradeNTimes", R"("targetValueN": 2)"));
    auto& wallet = Get<WalletService>();
    wallet.Coin().Set(Item(1).Target());
    EXPECT_TRUE(Item(1).IsCompleted());
    wallet.Coin().Remove(1);
    EXPECT_FALSE(Item(1).IsCompleted());

    auto& tokens = *wallet.TryGetStorage(CtConstants::Resource::ROYAL_MACHINE_TOKEN);
    tokens.Add(5);
    EXPECT_EQ(Item(2).Progress(), 0);
    tokens.Remove(2);
    EXPECT_EQ(Item(2).Progress(), 2);

    wallet.TryGetStorage(CtConstants::Resource::BOOK)->Add(1000);
    Do("buy_upgrade 1");
    Do("buy_upgrade 1");
    EXPECT_EQ(Item(3).Progress(), 2);
    EXPECT_EQ(Json(Item(3).Target()), State("upgrades")["count"]);
    EXPECT_TRUE(Item(4).IsCompleted());
}

TEST_F(CaptureGoalsTest, TheWindowPaysAGoalOnceAndItsSuccessorGrowsIn) {
    std::string goals;
    for (int id = 1; id <= 5; ++id) goals += (id > 1 ? ", " : "") + Goal(id, "OpenNHexes", R"("targetValueN": 1)");
    EnterWith(goals, 1);
    OpenNextHex();
    EXPECT_FALSE(tester->CanSee("CtGoalWindow"));
    told.Take();
    Tap("GoalsButton");
    EXPECT_TRUE(tester->CanSee("1 Goal Item"));
    EXPECT_TRUE(tester->CanSee("4 Goal Item"));
    auto& button = tester->Find("1 Goal Item/FinishButton");
    const Vec2 finger = button.StageBounds().Center();
    tester->Tap(finger);
    tester->Tap(finger);
    tester->Run(3);
    EXPECT_EQ(Owned("ct_currency_stars"), 20);
    EXPECT_FALSE(tester->CanSee("1 Goal Item"));
    EXPECT_TRUE(tester->CanSee("5 Goal Item"));
    EXPECT_THAT(TakeAnalytics("goal_reward_taken"), testing::SizeIs(1));
    Tap("CtGoalWindow/Close");
    EXPECT_FALSE(tester->CanSee("CtGoalWindow"));
}

// This ad comes even if the player has just watched one for the loot.
TEST_F(CaptureGoalsTest, AChestIsFollowedByAnAd) {
    EnterWith(R"({"id": 1, "type": "OpenNHexes", "targetValueN": 1, "reward": {"isChest": true}})");
    OpenNextHex();
    tester->Run(10);
    MoveClocks(600);
    Finish(1);
    EXPECT_THAT(TakeAnalytics("chest"), Contains(HasSubstr("feature_capture_territories_goal")));
    Get<Signals>().Get<RewardedAdShowSignal>().Raise({true});
    for (int tap = 0; tap < 30 && !tester->CanSee("AdInterstitial"); ++tap) {
        ASSERT_NE(TopWindow(), "");
        tester->CanSee("Close") ? Tap("Close") : tester->Tap(Vec2{540, 200});
        tester->Run(1);
    }
    EXPECT_TRUE(tester->CanSee("AdInterstitial"));
}

TEST_F(CaptureGoalsTest, HintsLeadToWhereAGoalIsAdvanced) {
    const std::tuple<std::string_view, std::string_view, std::string_view> cases[] = {
        {"OpenNHexes", R"("targetValueN": 9)", "hand "},
        {"AccumulateNCoins", R"("targetValueN": 999999999)", "popup "},
        {"ReceiveCityIncome", R"("targetValueN": 999999999)", "hand "},
        {"LevelUpBuilding", R"("targetValueN": 9, "buildingNType": "forest")", "popup forest, hand there"},
        {"OpenBuilding", R"("targetValueN": 99, "buildingNType": "sawmill")", "hand sawmill"},
        {"UpgradeInventoryItemToNLevel", R"("targetValueN": 9, "inventoryItemType": "advisor_finn")", "hand there"},
        {"SpendNRoyalMachineTokens", R"("targetValueN": 9)", "hand there"},
        {"WatchRewardNTimes", R"("targetValueN": 9)", "hand there"},
    };
    for (auto& [type, more, scene] : cases) {
        SCOPED_TRACE(type);
        EnterWith(Goal(1, type, more));
        if (scene == "hand sawmill") ReachAll("sawmill");
        EXPECT_THAT(Hint(), HasSubstr(scene));
    }
}

// Rivals hold all land around the player's home but one hex.
TEST_F(CaptureGoalsTest, TheHintForAHexLeadsToTheCheapest) {
    EnterWith(Goal(1, "OpenNHexes"));
    Hex free;
    for (auto& tile : Get<Map>().Tiles()) {
        if (!tile.allowOpen) continue;
        free = tile.hex;
        Capture(free, "bot_1");
    }
    Get<Map>().SetOwner(free, "");
    Hint();
    EXPECT_EQ(hintedHex, free);
}

TEST_F(CaptureGoalsTest, TheWayToWhatLiesAmidRivalsLandBeginsAtThePlayersBorder) {
    EnterWith(Goal(1, "OpenBuilding", R"("targetValueN": 99, "buildingNType": "sawmill")"));
    for (auto& building : Get<Buildings>().All()) {
        if (NameOf(building) != "sawmill" || IsOwnedByPlayer(building)) continue;
        auto land = Hex::Ring(building.hex, 1);
        land.push_back(building.hex);
        for (Hex hex : land)
            if (auto* tile = Get<Map>().Find(hex); tile && !tile->isHome) Capture(hex, "bot_1");
    }
    Hint();
    EXPECT_TRUE(Get<Map>().At(hintedHex).allowOpen);
}

TEST_F(CaptureGoalsTest, NoHintTakesMountainsForABuilding) {
    EnterWith(Goal(1, "OpenNBuildings"));
    const auto isMountain = [](auto& building) { return building.Type() == BuildingTypes::Mountains; };
    Get<DragCamera>().MoveCameraToHex(First(isMountain).hex);
    Hint();
    auto* shown = Get<Buildings>().TryGetBuilding(ShownHex());
    ASSERT_TRUE(shown);
    EXPECT_NE(shown->Type(), BuildingTypes::Mountains);
}

TEST_F(CaptureGoalsTest, GoodsArentShownTheWayToARivalsCity) {
    EnterWith(Goal(1, "SellResourceNTimesToCity", R"("targetValueN": 99, "resourceType": "resource_tree")"));
    auto& rival = First([&](auto& any) { return any.Type() == BuildingTypes::City && !IsOwnedByPlayer(any); });
    auto& forest = First([&](auto& any) { return NameOf(any) == "forest" && any.hex.Distance(rival.hex) < 5; });
    Capture(forest.hex, CtConstants::Global::PLAYER_ID);
    Get<DragCamera>().MoveCameraToHex(forest.hex);
    Hint();
    EXPECT_EQ(hintedHex, forest.hex);
    EXPECT_EQ(ShownHex(), forest.hex);
}

TEST_F(CaptureGoalsTest, GoodsThatThePlayerCannotMakeYetComeWithMoreLand) {
    EnterWith(Goal(1, "SellResourceNTimesToCity", R"("targetValueN": 99, "resourceType": "resource_logs")"));
    EXPECT_EQ(Localized(Item(1).CheckHint().reason), "Open more hexes first");
}

TEST_F(CaptureGoalsTest, UpgradesAreBoughtStageByStageInTheirRow) {
    EnterWith(Goal(1, "OpenNHexes"));
    auto& books = *Get<WalletService>().TryGetStorage(CtConstants::Resource::BOOK);
    books.Set(0);
    Tap("UpgradesButton");
    EXPECT_TRUE(tester->CanSee("CtSoftUpgradeWindow"));
    EXPECT_THAT(tester->Find("Upgrade[1]/TypeIcon").Get<Image>().picture.Address(), testing::EndsWith("/ct_coin.svg"));
    Tap("Upgrade[0]/Buy");
    EXPECT_EQ(State("upgrades")["bought"].Size(), 0u);
    EXPECT_TRUE(tester->CanSee("HintPopup"));

    books.Set(5 + 10 + 20);
    tester->Run(1);
    EXPECT_EQ(tester->Find("Upgrade[0]/Bonus").Get<Text>().text, "0% <color=#53E92F> +5%</color>");
    Tap("Upgrade[0]/Buy");
    EXPECT_EQ(books.Count(), 30);
    EXPECT_EQ(tester->Find("Upgrade[0]/Bonus").Get<Text>().text, "5% <color=#53E92F> +7%</color>");
    Tap("Upgrade[0]/Buy");
    Tap("Upgrade[0]/Buy");
    EXPECT_EQ(books.Count(), 0);
    EXPECT_EQ(tester->Find("Upgrade[0]/Bonus").Get<Text>().text, "20%");
    EXPECT_FALSE(tester->Find("Upgrade[0]/Buy").interactable);
    Tap("CtSoftUpgradeWindow/Close");
}

TEST_F(CaptureGoalsTest, TheFirstBooksLeadToAnUpgrade) {
    guides = OnlyGuides({"CtSoftUpgradeGuide"});
    EnterWith(Goal(1, "OpenNHexes"));
    EXPECT_EQ(State("guide")["name"], Json());
    Get<WalletService>().Accrue(PriceAward{CtConstants::Resource::BOOK, 50}, "test");
    tester->Run(1);
    ASSERT_EQ(State("guide")["name"], Json("CtSoftUpgradeGuide"));
    EXPECT_THROW(tester->Tap("GoalsButton"), Commands::Error);
    Tap("UpgradesButton");
    tester->Run(1);
    Tap("Upgrade[1]/Buy");  // any of them will do
    tester->Run(1);
    EXPECT_EQ(State("guide")["name"], Json());
    EXPECT_EQ(TopWindow(), "CtSoftUpgradeWindow");
    EXPECT_EQ(Item(1).Progress(), 0);
    EXPECT_THAT(TakeAnalytics("CtSoftUpgradeGuide"), ElementsAre(HasSubstr("1"), HasSubstr("2")));
    Get<WalletService>().Accrue(PriceAward{CtConstants::Resource::BOOK, 50}, "test");
    tester->Run(1);
    EXPECT_EQ(State("guide")["name"], Json());
}

TEST_F(CaptureGoalsTest, AnAbsenceFromTheEventPaysItsOwnCurrenciesOnce) {
    EnterWith(Goal(1, "OpenNHexes"));
    auto& wallet = Get<WalletService>();
    const Amount coins = wallet.Coin().Count(), stars = wallet.Star().Count();
    Do("away 7200");
    tester->Run(2);
    ASSERT_EQ(TopWindow(), "CtOfflineEarningWindow");
    const auto earned = State("offline");
    const auto claim = tester->Find("CtOfflineEarningWindow/Claim").StageBounds().Center();
    tester->Tap(claim);
    tester->Tap(claim);
    tester->Run(2);
    EXPECT_EQ(wallet.Coin().Count() - coins, earned["coins"].AsInteger());
    EXPECT_EQ(wallet.Star().Count() - stars, earned["stars"].AsInteger());
    EXPECT_EQ(State("offline")["coins"], Json(0));
}

TEST_F(CaptureGoalsTest, AShortAbsenceFromTheEventPaysWithoutAnEmptyWindow) {
    EnterWith(Goal(1, "OpenNHexes"));
    const auto& coins = Get<WalletService>().Coin();
    const Amount before = coins.Count();
    Do("away 100");
    tester->Run(2);
    EXPECT_EQ(TopWindow(), "");
    EXPECT_GT(coins.Count(), before);
}

}  // namespace
}  // namespace mapwright
