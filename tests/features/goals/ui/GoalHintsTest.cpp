#include "engine/base/Log.h"
#include "features/goals/ui/GoalGame.h"
#include "features/guides/GuideManager.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "shell/overlays/BuildingPopup.h"
#include "shell/overlays/SectorLockUI.h"
#include "world/connections/ConnectionsService.h"
#include "world/connections/MapUserInput.h"
#include "world/economy/MapQuestsFeature.h"

namespace mapwright {
namespace {

// The land is open up to two hexes from the middle, closed beyond, and locked from q = 3 on.
constexpr Hex city{0, 2}, forest{-2, 1}, betterForest{2, -2}, farForest{2, 2}, closedForest{-3, 0}, warehouse{-2, 2},
    closedWarehouse{0, -3}, lockedSawmill{4, -1}, quest{-1, -1}, laterQuest{3, 0}, rocket{-4, 1};

class HintedGame : public GoalGame {
public:
    HintedGame() {
        std::vector kinds(settings.buildings.All().begin(), settings.buildings.All().end());
        kinds.front().levels.push_back(kinds.front().levels.back());  // forests get a third level
        settings.buildings = Catalogue<BuildingsSettings::BuildingData>(kinds);
        Place("City", city);
        for (Hex hex : {forest, betterForest, farForest, closedForest}) Place("Forest", hex);
        for (Hex hex : {closedWarehouse, warehouse}) Place("Warehouse", hex);
        Place("Sawmill", lockedSawmill);
        Place("Rocket", rocket);
        AddQuest(quest, {.tasks = {Goods("wood", 5)}});
        AddQuest(laterQuest, {.tasks = {Goods("wood", 5)}, .lockBySector = 2});
    }

    void Begin(std::string_view type, std::string_view more = {}, const Module& extra = {}) {
        StartWith({fmt::format(R"("type": "{}", {})", type, more.empty() ? R"("targetValueN": 5000)" : more)}, extra);
        Get<Buildings>().LevelUp(At(betterForest));
        Get<DragCamera>().MoveCameraToHex(Hex{-1, 1});
    }
    void AskForHint(float thenSeconds = 2) {
        Tap("GoalsButton");
        Tap("HintButton", thenSeconds);
    }

    bool IsMapFree() { return Get<DragCamera>().IsCameraMoveAvailable() && !Get<MapUserInput>().AllowedDownHex(); }
    bool IsHandAt(Vec2 point) { return Sees("TapHand") && (Find("TapHand").StagePoint() - point).Length() < 2; }
    bool IsHandOn(const Node& node) { return IsHandAt(node.StageBounds().Center()); }
    Hex HexAt(Vec2 point) {
        return hexLayout.PixelToHex(Get<DragCamera>().MainCamera().ScreenToGround(point)).HexRound();
    }

    // Describes what the player sees.
    std::string Scene() {
        std::string words;
        const auto nameOf = [](Hex hex) { return fmt::format("{},{}", hex.q, hex.r); };
        if (auto* building = Get<BuildingPopup>().Shown()) words = "popup " + nameOf(building->hex);
        if (!Sees("TapHand")) return words;
        if (const auto button = Get<Anchors>().Find("upgrade_building_button"); button && IsHandOn(*button))
            return words + ", hand on its button";
        if (IsHandOn(*Get<SectorLockUI>().PanelOf(2))) return "hand on the lock";
        return "hand " + nameOf(HexAt(Find("TapHand").StagePoint()));
    }
};

TEST(GoalHintsTest, EachLeadsToWhereItsGoalIsAdvanced) {
    const std::tuple<std::string_view, std::string_view, std::string_view> cases[] = {
        {"AccumulateNCoins", "", "hand 0,2"},
        {"EarnNCoins", "", "hand 0,2"},
        {"ReceiveCityIncome", "", "hand 0,2"},
        {"SellResourceNTimesToCity", R"("targetValueN": 9, "resourceType": "wood")", "hand -2,1"},
        {"SendToWarehouse", "", "hand -2,2"},
        {"SendNResourcesToRocket", R"("targetValueN": 9, "resourceType": "wood")", "hand -3,0"},  // on the way to it
        {"OpenBuilding", R"("targetValueN": 3, "buildingNType": "Forest")", "hand -3,0"},
        {"OpenBuilding", R"("targetValueN": 1, "buildingNType": "Sawmill")", "hand on the lock"},
        {"OpenAllHexesInSector", R"("targetValueN": 2)", "hand on the lock"},
        {"ConnectBuildings", R"("targetValueN": 1, "buildingNType": "Forest", "buildingMType": "Sawmill")",
         "hand on the lock"},
        {"CompleteNQuests", "", "popup -1,-1"},
        {"UpgradeCityNTimes", "", "popup 0,2"},
        {"LevelUpBuilding", R"("targetValueN": 3, "buildingNType": "Forest")", "popup 2,-2, hand on its button"},
        {"UpgradeAllBuildingsInNSectorToMLevel", R"("targetValueN": 1, "targetValueM": 2)",
         "popup -2,1, hand on its button"},
        {"UpgradeAllBuildingsInNSectorToMLevel", R"("targetValueN": 2, "targetValueM": 2)", "hand on the lock"},
    };
    for (auto& [type, more, scene] : cases) {
        SCOPED_TRACE(fmt::format("{} {}", type, more));
        HintedGame game;
        game.Begin(type, more);
        game.AskForHint();
        EXPECT_EQ(game.Scene(), scene);
        EXPECT_TRUE(game.IsMapFree());
    }
}

TEST(GoalHintsTest, ATapUnderTheHandOpensAHex) {
    for (auto [type, more] :
         {std::pair{"OpenNHexes", ""}, {"OpenAllHexes", ""}, {"OpenAllHexesInSector", R"("targetValueN": 1)"}}) {
        SCOPED_TRACE(type);
        HintedGame game;
        game.Begin(type, more);
        const auto before = game.Goal(1).Progress();
        game.AskForHint();
        game.game->tester.Tap(game.Find("TapHand").StagePoint());
        game.Play(0.1f);
        EXPECT_EQ(game.Goal(1).Progress(), before + 1);
        EXPECT_FALSE(game.Sees("TapHand"));
    }
}

TEST(GoalHintsTest, WithoutAPlaceToLeadToTheButtonIsGreyAndSaysWhatComesFirst) {
    const Log::Capture nextLevelHasNoMap;
    const auto stayAsItIs = [](HintedGame&) {};
    const auto openRegion = [](HintedGame& game) {
        for (Hex hex : game.Get<Map>().GetHexesForSector(1)) game.Get<Map>().Open(hex);
        game.Play(2);
        game.Get<Navigator>().CloseAll();  // the rocket's window
    };
    const auto leaveFarEnds = [](HintedGame& game) {
        game.Get<ConnectionsService>().Create(game.At(forest), game.At(city));
        game.Get<DragCamera>().SetCameraSize(0);
    };
    const auto fulfilRequest = [](HintedGame& game) {  // the next one comes with Region 2
        auto& wood = *game.At(quest).storages.front();
        wood.Add(wood.Limit());
        ASSERT_TRUE(game.Get<MapQuestsFeature>().TryCollectQuest(game.At(quest)).IsDone());
    };
    const std::string_view sellPlanks = R"("targetValueN": 9, "resourceType": "planks")",
                           connect = R"("targetValueN": 2, "buildingNType": "Forest", "buildingMType": "{}")",
                           nothing = "Nothing to do here right now", openLand = "Open more hexes first",
                           unlockRegion = "Unlock the next region first";
    const std::tuple<std::string_view, std::string, std::function<void(HintedGame&)>, std::string_view> cases[] = {
        {"SellResourceNTimesToCity", std::string(sellPlanks), stayAsItIs, openLand},
        {"SellResourceNTimesToCity", std::string(sellPlanks), openRegion, unlockRegion},
        {"LevelUpBuilding", R"("targetValueN": 2, "buildingNType": "Sawmill")", stayAsItIs, openLand},
        {"OpenNHexes", "", openRegion, unlockRegion},
        {"OpenNBuildings", "", openRegion, unlockRegion},
        {"ConnectBuildings", fmt::format(fmt::runtime(connect), "City"), leaveFarEnds, "Zoom out on the map first"},
        {"ConnectBuildings", fmt::format(fmt::runtime(connect), "Nothing"), stayAsItIs, nothing},
        {"CompleteNQuests", "", fulfilRequest, openLand},
        {"LoginInGameNTimes", "", stayAsItIs, nothing},
    };
    for (auto& [type, more, prepare, answer] : cases) {
        SCOPED_TRACE(fmt::format("{} {}", type, answer));
        HintedGame game;
        game.Begin(type, more);
        prepare(game);
        game.Play(1);
        game.Tap("GoalsButton");
        EXPECT_FALSE(game.Find("HintButton").interactable);
        game.game->tester.Tap(game.Find("HintButton").StageBounds().Center());
        EXPECT_EQ(game.TextOf("HintPopup/Text"), answer);
    }
}

TEST(GoalHintsTest, SomeOnlyShowThePlace) {
    const Log::Capture nextLevelHasNoMap;
    const auto middleOf = [](HintedGame& game) { return game.HexAt(game.Get<DragCamera>().MainCamera().screen / 2); };
    for (auto type : {"OpenNSectors", "OpenAllSectors"}) {
        HintedGame game;
        game.Begin(type);
        game.AskForHint(1);
        EXPECT_EQ(middleOf(game), game.Get<MapSectors>().GetSectorLock(2)->hex.HexRound()) << type;
    }
    {
        HintedGame game;
        game.Begin("OpenNBuildings");
        game.AskForHint();
        EXPECT_EQ(middleOf(game), closedForest);
        EXPECT_EQ(game.Scene(), "");
    }

    HintedGame game;
    game.Begin("SendNResourcesToRocket", R"("targetValueN": 9, "resourceType": "wood")");
    game.Get<Map>().Open(rocket);
    game.Play(1);
    game.Tap("Close");
    game.AskForHint();
    EXPECT_EQ(middleOf(game), rocket);
    EXPECT_FLOAT_EQ(game.Get<DragCamera>().OrthographicSize(), game.Get<DragCamera>().CameraSizeSettings().min);
    EXPECT_EQ(game.Scene(), "");
}

TEST(GoalHintsTest, AnyUpgradeIsOfferedOnceThereIsOne) {
    HintedGame game;
    game.Begin("UpgradeNBuildings");
    game.Tap("GoalsButton");
    EXPECT_FALSE(game.Find("HintButton").interactable);
    game.Get<ConnectionsService>().Create(game.At(forest), game.At(city));
    game.Play(70);  // the city earns enough to grow
    game.Tap("HintButton", 2);
    EXPECT_EQ(game.Scene(), "popup 0,2, hand on its button");
}

TEST(GoalHintsTest, NoneStartsWhileALessonWaits) {
    HintedGame game;
    bool isDue = false;
    game.guides = OnlyGuides({"Trial"});
    game.Begin("OpenNHexes", "", [&](Container& scene) {
        AddGuide(scene, {.name = "Trial", .isGuideAllowed = [&] { return isDue; }, .script = [] {}});
    });
    game.Tap("GoalsButton");
    isDue = true;
    game.Get<GuideManager>().TryStartGuide("Trial");
    EXPECT_FALSE(game.Find("HintButton").interactable);
    game.game->tester.Tap(game.Find("HintButton").StageBounds().Center());
    EXPECT_EQ(game.TextOf("HintPopup/Text"), "Opens a little later");
    game.Get<GuideManager>().TrySkipGuide("Trial");
    EXPECT_TRUE(game.Find("HintButton").interactable);
}

TEST(GoalHintsTest, ALessonThatBeginsTakesOver) {
    for (const float secondsOfHint : {0.1f, 2.f}) {
        HintedGame game;
        bool isDue = false;
        game.guides = OnlyGuides({"Trial"});
        game.Begin("OpenNHexes", "", [&](Container& scene) {
            AddGuide(scene, {.name = "Trial", .isGuideAllowed = [&] { return isDue; }, .script = [] {}});
        });
        game.AskForHint(secondsOfHint);
        isDue = true;
        game.Get<GuideManager>().TryStartGuide("Trial");
        game.Play(2);
        EXPECT_FALSE(game.Sees("TapHand")) << secondsOfHint;
        EXPECT_TRUE(game.IsMapFree());
    }
}

TEST(GoalHintsTest, AnOfferWaitsUntilThePlayerHasFollowedTheHand) {
    HintedGame game;
    game.Begin("OpenNHexes");
    game.Tap("GoalsButton");
    game.Get<Commands>().Run("offer legendary_cap");
    game.Tap("HintButton", 5);
    ASSERT_EQ(game.TopWindow(), "");
    game.game->tester.Tap(game.Find("TapHand").StagePoint());
    game.Play(0.5f);
    EXPECT_EQ(game.Goal(1).Progress(), 1);
    EXPECT_EQ(game.TopWindow(), "");
    game.Play(1);
    EXPECT_NE(game.TopWindow(), "");
}

TEST(GoalHintsTest, OthersLeadIntoAWindow) {
    const std::tuple<std::string_view, std::string_view, std::string_view> cases[] = {
        {"CompleteNLevels", "GoalWindow", "next_level_button"},
        {"EarnNStars", "ShopWindow", "common_chest_free_button"},
        {"SpendNCrystals", "ShopWindow", "epic_chest_button"},
        {"EarnNCrystals", "ShopWindow", ""},
        {"MakeNPurchase", "ShopWindow", ""},
    };
    for (auto& [type, window, anchor] : cases) {
        SCOPED_TRACE(type);
        HintedGame game;
        game.Begin(type);
        game.AskForHint();
        EXPECT_EQ(game.TopWindow(), window);
        const auto target = game.Get<Anchors>().Find(anchor);
        EXPECT_EQ(target && game.IsHandOn(*target), !anchor.empty());
    }
}

TEST(GoalHintsTest, TheHandDrawsALineThatIsNotThereYet) {
    HintedGame game;
    game.Begin("ConnectBuildings", R"("targetValueN": 2, "buildingNType": "Forest", "buildingMType": "City")");
    game.Get<ConnectionsService>().Create(game.At(forest), game.At(city));
    game.AskForHint(1.05f);
    EXPECT_EQ(game.HexAt(game.Find("ConnectHand").StagePoint()), betterForest);
    game.Play(0.9f);
    EXPECT_EQ(game.HexAt(game.Find("ConnectHand").StagePoint()), city);
}

TEST(GoalHintsTest, ABurningBuildingIsRepairedFirst) {
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"LevelUpBuilding", R"("targetValueN": 3, "buildingNType": "Forest")"},
        {"ConnectBuildings", R"("targetValueN": 2, "buildingNType": "Forest", "buildingMType": "City")"},
    };
    for (auto& [type, more] : cases) {
        HintedGame game;
        game.Begin(type, more);
        for (Hex hex : {forest, betterForest}) Buildings::Damage(game.At(hex));
        game.AskForHint();
        EXPECT_TRUE(game.Sees("RepairButton") && game.IsHandOn(game.Find("RepairButton"))) << type;
    }
}

TEST(GoalHintsTest, ATouchStopsTheCameraAndGivesTheMapBack) {
    HintedGame game;
    game.Begin("OpenBuilding", R"("targetValueN": 3, "buildingNType": "Forest")");
    game.AskForHint(0.1f);
    EXPECT_FALSE(game.IsMapFree());
    game.game->tester.Tap(game.game->PointOf(Hex{}));
    EXPECT_TRUE(game.IsMapFree());
    game.Play(2);
    EXPECT_EQ(game.Scene(), "");
    EXPECT_NE(game.HexAt(game.Get<DragCamera>().MainCamera().screen / 2), closedForest);
}

Flow<> Stumble(GoalCounter&) {
    co_await Seconds(0.3f);
    throw std::runtime_error("stumbled");
}

TEST(GoalHintsTest, ADoubleTapOnItsButtonDoesNotEndIt) {
    HintedGame game;
    game.Begin("SendToWarehouse");
    game.AskForHint(0.2f);
    game.game->tester.Tap(game.Get<Input>().Pointer());
    game.Play(2);
    EXPECT_EQ(game.Scene(), "hand -2,2");
}

TEST(GoalHintsTest, OneThatFailsGivesTheMapBack) {
    HintedGame game;
    game.Begin("OpenNHexes", "", [](Container& scene) { AddGoalHint(scene, "OpenNHexes", {Stumble}); });
    const Log::Capture log;
    game.AskForHint();
    EXPECT_TRUE(log.Contains("stumbled"));
    EXPECT_TRUE(game.IsMapFree());
}

TEST(GoalHintsTest, ItemsAreReachedThroughTheCollection) {
    const auto saw = IdToGuidConverter::GetGuid("item_saw");
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"SpendNStars", R"("targetValueN": 50)"},
        {"UpgradeInventoryItemToNLevel", R"("targetValueN": 4, "inventoryItemType": "item_saw")"},
        {"UpgradeAnyInventoryItemNTimes", R"("targetValueN": 3)"},
    };
    for (auto& [type, more] : cases) {
        SCOPED_TRACE(type);
        HintedGame game;
        game.Begin(type, more);
        game.Get<RewardService>().Grant({{saw, 50}, {Constants::UserResource::STAR, 500}}, {.placement = "test"});
        game.AskForHint();
        if (type == "UpgradeAnyInventoryItemNTimes") {
            game.game->tester.Tap(game.Find("TapHand").StagePoint());
            game.Play(1);
        }
        ASSERT_EQ(game.TopWindow(), "ItemUpgradeWindow");
        EXPECT_TRUE(game.IsMapFree());
        game.game->tester.Tap(game.Find("TapHand").StagePoint());
        EXPECT_EQ(game.Get<InventoryFeature>().TryGetItemByKey(saw)->Level(), 1);
    }
}

}  // namespace
}  // namespace mapwright
