#include "Pupil.h"
#include "engine/base/Log.h"
#include "engine/widgets/Visuals.h"
#include "features/enemies/BuildingDestructionInfo.h"
#include "features/enemies/ui/VillageRewardWindow.h"
#include "features/level_features/boosters/BoosterFeature.h"
#include "features/level_features/investor/InvestorFeature.h"
#include "features/level_features/map_coins/MapCoinsFeature.h"
#include "features/transport/ui/DragAndDropWindow.h"
#include "features/transport/ui/RailroadStationGuideWindow.h"
#include "features/tutorials/TransportLesson.h"
#include "features/tutorials/ui/DescriptionWindows.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/session/PlayerPrefsService.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/HudNames.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/TilePriceCalculationService.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/economy/WalletService.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/MainLevelRepository.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::Pair;
using testing::SizeIs;

constexpr Hex forest{4, 8}, between{5, 8}, sawmill{6, 6};
const std::vector<std::string_view> firstLevelGuides{
    "MainGuide",         "MapUpgradeGuide",  "X2BoostGuide",      "GoalsGuide",  "WoodFactoryGuide", "OpenLockGuide",
    "MapWarehouseGuide", "CameraScaleGuide", "SoftUpgradesGuide", "RocketGuide", "InventoryGuide"};

bool IsAnythingLocked(RealGame& game) {
    return !game.Get<DragCamera>().IsCameraMoveAvailable() || game.Get<MapUserInput>().AllowedDownHex() ||
           game.Get<PopupsController>().IsBlockedByTutorial || game.Get<Lesson>().ShownHand();
}

Amount PriceOfHexes(RealGame& game, int sector, std::initializer_list<int> steps) {
    Amount sum = 0;
    for (int step : steps) sum += game.Get<ITilePriceCalculationService>().CalculateCloseTilePrice(sector, step).amount;
    return sum;
}

// Taps everywhere in the lesson's window except near its hand.
void ExpectThatTapsBesideTheHandMissTheMap(RealGame& game) {
    game.tester.Run(1);
    game.Get<WalletService>().Coin().Add(100'000);
    const int hexes = game.Get<Map>().OpenCount();
    const auto lines = game.Get<ConnectionsService>().AllConnections().size();
    const auto hand = game.Get<Lesson>().ShownHand().value().from;
    for (float y = 300; y < 1700; y += 70)
        for (float x = 40; x < 1080; x += 70)
            if (std::abs(y - hand.y) > 200) game.tester.Tap({x, y});
    EXPECT_EQ(game.Get<Map>().OpenCount(), hexes);
    EXPECT_EQ(game.Get<ConnectionsService>().AllConnections().size(), lines);
}

// Taps each switch in the settings, and returns the preferences.
Json SwitchAllSettings() {
    RealGame game;
    game.tester.Tap("SettingsButton");
    game.tester.Run(1);
    game.Get<Navigator>().CurrentScreen()->node.ForEach<Toggle>(
        [&](Toggle& toggle) { game.tester.Tap(toggle.node.StageBounds().Center()); });
    return game.application.preferences.All();
}

void Restart(RealGame& game) {
    game.Get<SceneManagerService>().RestartCurrentScene();
    game.tester.Run(6);
}

TEST(Tutorials, ANewPlayerWhoFollowsTheHandGetsThroughTheFirstLevelsLessons) {
    for (auto screen :
         {ScreenSettings(), ScreenSettings{.height = 2340}, ScreenSettings{.width = 1536, .height = 2048}}) {
        SCOPED_TRACE(screen.height);
        Pupil pupil(allGuides, screen);
        for (auto guide : firstLevelGuides) {
            pupil.PlayUntil(guide);
            pupil.Run("follow_guide");
        }
        EXPECT_THAT(pupil.steps,
                    testing::IsSupersetOf({Pair("Main guide", "1 2 3 4 5 6 7 8"), Pair("MapUpgrade", "1 2"),
                                           Pair("X2Boost", "1"), Pair("SoftUpgrades", "1 2"), Pair("Goals", "1 2"),
                                           Pair("Inventory", "1 2 3"), Pair("Open Lock", "1"),
                                           Pair("Warehouse guide", "1 2 3 4 5 6 7 8 9 10 11 12 13"),
                                           Pair("Camera Scale", "1"), Pair("Rocket guide", "1 2 3 4 5")}));
        EXPECT_THAT(pupil.steps["Wood factory guide"], testing::MatchesRegex("1 (2 )?3 (4 )+5 6"));
        auto& game = pupil.game;
        EXPECT_THAT(pupil.gifts["MainGuide"], ElementsAre(PriceOfHexes(game, 1, {2, 3, 4, 5})));
        EXPECT_THAT(pupil.gifts["MapWarehouseGuide"], ElementsAre(PriceOfHexes(game, 2, {0, 1, 2, 3, 4, 5, 6})));
        EXPECT_THAT(pupil.gifts["RocketGuide"], ElementsAre(PriceOfHexes(game, 3, {0, 1, 2})));
        EXPECT_THAT(pupil.gifts["SoftUpgradesGuide"], ElementsAre(75));
        EXPECT_FALSE(IsAnythingLocked(game));
    }
}

// Settings belong to the device, and outlive a lost save.
TEST(Tutorials, NoSettingTakesAwayWhatALessonAsksFor) {
    const auto settings = SwitchAllSettings();
    Pupil pupil([&](Container& scene) { scene.Get<Preferences>().ReplaceAll(settings); });
    EXPECT_TRUE(pupil.game.Get<PlayerPrefsService>().IsLongTapBreakConnectionEnabled);
    for (auto guide : firstLevelGuides) {
        pupil.PlayUntil(guide);
        pupil.Run("follow_guide");
    }
    EXPECT_FALSE(IsAnythingLocked(pupil.game));
}

TEST(Tutorials, WhoHasNotLearntToDragYetSeesAllOfTheFirstRegion) {
    Pupil pupil;
    auto& game = pupil.game;
    for (auto guide : {"MainGuide", "MapUpgradeGuide"}) {
        pupil.PlayUntil(guide);
        pupil.Run("follow_guide");
        game.tester.Run(1.1f);
        const auto& view = game.Get<DragCamera>().MainCamera();
        for (Hex hex : game.Get<Map>().GetHexesForSector(1)) {
            const float x = view.WorldToScreen(hexLayout.HexToPixel3(hex)).point.x;
            EXPECT_TRUE(x > 50 && x < view.screen.x - 50) << guide << ": " << hex.q << ' ' << hex.r << " at " << x;
        }
    }
}

// Restarts the scene after each thing that the hand shows. If a restart undoes a step, the pupil does several at once
// after some tries.
TEST(Tutorials, InterruptedAtAnyStepALessonCanBeFinishedAndPaysOnce) {
    Pupil pupil;
    auto& game = pupil.game;
    for (auto guide : firstLevelGuides) {
        SCOPED_TRACE(guide);
        pupil.PlayUntil(guide);
        for (int steps = 1; !game.Get<GuideStatus>().IsGuideComplete(guide); ++steps) {
            ASSERT_LT(steps, 40);
            Restart(game);
            pupil.Run(fmt::format("follow_hand {}", 1 + steps / 12));
        }
    }
    EXPECT_THAT(pupil.gifts, testing::AllOf(SizeIs(testing::Ge(6u)), testing::Each(Pair(testing::_, SizeIs(1)))));
}

TEST(Tutorials, TapsBesideAButtonInAWindowDontReachTheMapBelow) {
    Pupil pupil;
    pupil.PlayUntil("GoalsGuide");
    pupil.Run("follow_hand 1");
    ExpectThatTapsBesideTheHandMissTheMap(pupil.game);
    EXPECT_EQ(pupil.Running(), "GoalsGuide");
}

TEST(Tutorials, ALessonThatBeginsMeanwhileLeavesTheFingerItsLine) {
    RealGame game({}, {}, OnlyGuides({GOALS_GUIDE}));
    game.Get<OpenHexCommand>().OpenHexForFree(between);
    game.tester.Run(1);
    auto& input = game.application.input;
    const auto city = game.PointOf(Hex(6, 8));
    input.Press(1, game.PointOf(forest));
    game.tester.Run(0.1f);
    input.Move(1, Lerp(game.PointOf(forest), city, 0.5f));
    game.application.commands.Run("complete_goal 2");
    game.tester.Run(0.5f);
    ASSERT_TRUE(game.Get<Lesson>().ShownHand());
    input.Move(1, city);
    game.tester.Run(0.1f);
    input.Release(1);
    game.tester.Run(0.1f);
    EXPECT_THAT(game.Get<ConnectionsService>().AllConnections(), SizeIs(1));
}

TEST(Tutorials, TheFreeBoostIsSeenAndThenWaitsForTheEndOfEachLesson) {
    Pupil pupil;
    auto& game = pupil.game;
    pupil.PlayUntil("MapUpgradeGuide");
    pupil.Run("follow_hand 3");  // the building, its upgrade, and the boost
    game.tester.Run(1);
    EXPECT_TRUE(game.tester.CanSee("X2Effect/Coefficient"));
    for (auto lesson : {"GoalsGuide", "WoodFactoryGuide"}) {
        pupil.PlayUntil(lesson);
        EXPECT_FALSE(game.tester.CanSee("X2Effect/Coefficient"));
        const float left = game.Get<BoosterFeature>().SpeedBoost().LifeTime();
        EXPECT_GT(left, 30);
        game.tester.Run(10);
        EXPECT_EQ(game.Get<BoosterFeature>().SpeedBoost().LifeTime(), left) << lesson;
    }
    const float held = game.Get<BoosterFeature>().SpeedBoost().LifeTime();
    game.tester.Run(20);
    EXPECT_LT(game.Get<BoosterFeature>().SpeedBoost().LifeTime(), held) << "who lingers in a lesson keeps no boost";
    pupil.PlayUntil("CameraScaleGuide");
    const float left = game.Get<BoosterFeature>().SpeedBoost().LifeTime();
    game.tester.Run(5);
    EXPECT_LT(game.Get<BoosterFeature>().SpeedBoost().LifeTime(), left - 3) << "who doesn't zoom plays on";
}

TEST(Tutorials, WhoComesBackToALessonKeepsNoBoostByIt) {
    Pupil pupil;
    auto& game = pupil.game;
    pupil.PlayUntil("GoalsGuide");
    const float left = game.Get<BoosterFeature>().SpeedBoost().LifeTime();
    ASSERT_GT(left, 30);
    for (int visit = 0; visit < 2; ++visit) {
        Restart(game);
        game.tester.Run(15);
        EXPECT_FALSE(game.Get<GuideStatus>().Guide().empty());
    }
    EXPECT_LT(game.Get<BoosterFeature>().SpeedBoost().LifeTime(), left - 20);
}

TEST(Tutorials, ACoinDoesNotTakeTheTapThatBreaksALine) {
    Pupil pupil(OnlyGuides({"MainGuide"}));
    auto& game = pupil.game;
    pupil.PlayUntil("MainGuide");
    pupil.Run("follow_hand 1");
    game.tester.Run(1);
    for (Hex hex : {Hex(5, 6), {7, 6}, {7, 8}, {7, 7}}) game.Get<OpenHexCommand>().OpenHexForFree(hex);
    auto& coins = game.Get<MapCoinsFeature>();
    for (int tries = 0; tries < 100 && !coins.ContainCoin(between); ++tries) {
        while (!coins.MapCoins().empty()) coins.LoseCoin(coins.MapCoins().front().hex);
        pupil.Run("map_coin");
    }
    ASSERT_TRUE(coins.ContainCoin(between));
    pupil.Run("follow_guide");
    EXPECT_EQ(pupil.steps["Main guide"], "1 2 3 4 5 6 7 8");
    EXPECT_TRUE(coins.ContainCoin(between));
}

TEST(Tutorials, WhoDoesNotCloseTheRocketsWindowIsShownWhere) {
    Pupil pupil;
    auto& game = pupil.game;
    pupil.PlayUntil("RocketGuide");
    pupil.Run("follow_hand 3");
    game.tester.Run(3);
    ASSERT_TRUE(game.tester.CanSee("RocketWindow/Close"));
    EXPECT_FALSE(game.tester.CanSee("TapHand")) << "he may read first";
    game.tester.Run(4);
    EXPECT_TRUE(game.tester.CanSee("TapHand"));
    game.tester.Tap("RocketWindow/GoButton");
    pupil.Run("follow_guide");
    game.Get<Navigator>().CloseAll();
    game.tester.Run(1);
    EXPECT_EQ(pupil.steps["Rocket guide"], "1 2 3 4 5");
    const auto* window = game.Get<Navigator>().CurrentScreen();
    EXPECT_FALSE(window && window->node.name == "GoalWindow") << "the goals don't open on top of the next thing";
}

TEST(Tutorials, TheUpgradeIsTaughtFromTheEleventhHexWhicheverPopupIsOpen) {
    for (auto [popup, steps] : {std::pair(forest, "1 2"), {sawmill, "2"}}) {
        Pupil pupil(OnlyGuides({"MainGuide", "MapUpgradeGuide"}));
        auto& game = pupil.game;
        pupil.Run("follow_guide");
        game.tester.Run(2);
        for (Hex hex : {Hex(4, 7), {5, 6}, {7, 7}, {7, 8}}) game.Get<OpenHexCommand>().OpenHexForFree(hex);
        EXPECT_EQ(pupil.Running(), "");

        game.tester.Tap(game.PointOf(popup));
        game.Get<WalletService>().Coin().Set(0);
        game.Get<OpenHexCommand>().OpenHexForFree({7, 6});
        pupil.Run("follow_guide");
        EXPECT_EQ(pupil.steps["MapUpgrade"], steps);
        EXPECT_EQ(game.Get<Buildings>().TryGetBuilding(sawmill)->level, 2);
        EXPECT_EQ(game.Get<BuildingPopup>().Shown(), nullptr);
    }
}

TEST(Tutorials, OfAPopupInALessonsLightOnlyWhatAnswersLooksAwake) {
    Pupil pupil;
    auto& game = pupil.game;
    pupil.PlayUntil("MapUpgradeGuide");
    pupil.Run("follow_hand 1");
    game.tester.Run(1);
    EXPECT_EQ(game.tester.Find("UpgradeButton").alpha, 1);
    EXPECT_LT(game.tester.Find("AdsButton").alpha, 1);
}

TEST(Tutorials, ADamagedBuildingIsRepairedFirstAndThenSparedUntilTheLessonEnds) {
    Pupil pupil(OnlyGuides({"MapUpgradeGuide"}));
    auto& game = pupil.game;
    game.tester.Run(5);
    const auto isDamagedByRaid = [&] {
        pupil.Run("damage 6 6 1000");
        return game.Get<Buildings>().TryGetBuilding(sawmill)->isDamaged;
    };
    game.Get<OpenHexCommand>().OpenHexForFree(sawmill);
    ASSERT_TRUE(isDamagedByRaid());
    for (Hex hex : game.Get<Map>().GetHexesForSector(1)) game.Get<OpenHexCommand>().OpenHexForFree(hex);
    game.Get<WalletService>().Coin().Add(5000);
    pupil.Run("follow_hand 1");
    game.tester.Run(0.5f);
    game.tester.Tap("RepairButton");
    game.tester.Run(0.5f);
    EXPECT_FALSE(isDamagedByRaid());

    pupil.Run("follow_guide");
    EXPECT_EQ(game.Get<Buildings>().TryGetBuilding(sawmill)->level, 2);
    EXPECT_TRUE(isDamagedByRaid());
}

TEST(Tutorials, TheInvestorAndTheGoalsBarStayAwayFromTheWarehousesLesson) {
    Pupil pupil(OnlyGuides({"MapWarehouseGuide"}));
    auto& game = pupil.game;
    const auto shown = [&] {
        game.tester.Run(1);
        return std::pair(bool(game.Get<Anchors>().Find(HudRows::GOALS_BAR)), game.Get<InvestorFeature>().IsActive());
    };
    game.tester.Run(5);
    for (Hex hex : game.Get<Map>().GetHexesForSector(1)) game.Get<OpenHexCommand>().OpenHexForFree(hex);
    game.Get<InvestorFeature>().ForceActivate();
    ASSERT_TRUE(game.Get<TryUnlockSectorCommand>().TryUnlockSector(2, UnlockMode::Force).IsDone());
    pupil.Run("follow_hand 1");
    game.tester.Run(game.Get<InvestorRules>().info.investorInterval);
    EXPECT_EQ(shown(), std::pair(false, false));
    pupil.Run("follow_guide");
    EXPECT_EQ(shown(), std::pair(true, true));
}

TEST(Tutorials, TheUpgradesOpenAlsoForASaveThatIsPastTheWarehousesLesson) {
    Pupil pupil(OnlyGuides({"MapWarehouseGuide", "CameraScaleGuide", "SoftUpgradesGuide"}));
    for (int sector : {2, 3})
        ASSERT_TRUE(pupil.game.Get<TryUnlockSectorCommand>().TryUnlockSector(sector, UnlockMode::Force).IsDone());
    Restart(pupil.game);
    pupil.Run("follow_guide");
    EXPECT_TRUE(pupil.game.Get<GuideStatus>().IsGuideComplete("SoftUpgradesGuide"));
}

TEST(Tutorials, NoTapRemovesTheLineUnderTheHandsThatZoom) {
    Pupil pupil(OnlyGuides({"CameraScaleGuide"}));
    auto& game = pupil.game;
    auto& buildings = game.Get<Buildings>();
    constexpr Hex middle{5, 7};
    for (Hex hex : {forest, middle, sawmill}) game.Get<OpenHexCommand>().OpenHexForFree(hex);
    game.Get<ConnectionsService>().Create(*buildings.TryGetBuilding(forest), *buildings.TryGetBuilding(sawmill));
    const auto tapLine = [&] {
        game.Get<DragCamera>().MoveCameraToHex(middle);
        game.tester.Run(0.1f);
        game.tester.Tap(game.PointOf(middle));
        return game.Get<ConnectionsService>().AllConnections().size();
    };
    ASSERT_TRUE(game.Get<GuideStatus>().IsAnyGuideStarted());
    EXPECT_EQ(tapLine(), 1u);
    pupil.Run("follow_guide");
    EXPECT_EQ(tapLine(), 0u);
}

TEST(Tutorials, TheFirstCardIsUpgradedIfItCanBe) {
    for (auto [gift, steps] : {std::pair("grant currency_stars 900 item_saw 90", "1 2 3"), {"grant item_saw 1", "1"}}) {
        Pupil pupil(OnlyGuides({"InventoryGuide"}));
        pupil.game.tester.Run(5);
        pupil.Run(gift);
        pupil.Run("follow_guide");
        EXPECT_EQ(pupil.steps["Inventory"], steps);
        EXPECT_TRUE(pupil.game.Get<GuideStatus>().IsGuideComplete("InventoryGuide"));
    }
}

TEST(Tutorials, TheInventoryIsExplainedOnAnyLevelUpToTheOneThatIsSet) {
    Pupil pupil([](Container& scene) {
        OnlyGuides({"InventoryGuide"})(scene);
        auto config = scene.Get<KwoWrapperGameConfig>();
        config.inventoryStartIndex = 1;
        scene.Keep(config);
    });
    auto& game = pupil.game;
    const auto finishLevel = [&] {
        game.Get<FinishLevelCommand>().ForceCompleteLevels(1);
        game.tester.Run(15);
        game.Get<Navigator>().CloseAll();
    };
    const auto isComplete = [&] { return game.Get<GuideStatus>().IsGuideComplete("InventoryGuide"); };
    finishLevel();
    EXPECT_FALSE(isComplete());
    pupil.Run("grant item_saw 1");
    EXPECT_EQ(pupil.Running(), "InventoryGuide");
    finishLevel();
    EXPECT_TRUE(isComplete());
}

// Otherwise, what a lesson opens would stay closed for good: the first levels aren't played again.
TEST(Tutorials, LessonsOfTheFirstLevelsAreStillBehindThePlayerWhenTheChainGoesRound) {
    Pupil pupil(OnlyGuides({"InventoryGuide"}));
    auto& game = pupil.game;
    const auto levels = std::ssize(game.Get<GameSettings>().levels.mainLevels);
    game.Get<FinishLevelCommand>().ForceCompleteLevels(static_cast<int>(levels));
    game.tester.Run(5);
    ASSERT_EQ(game.Get<MainLevelRepository>().Data().levelCycleCount, 1);
    EXPECT_TRUE(game.Get<GuideStatus>().IsGuideComplete("InventoryGuide"));
    game.tester.Tap("InventoryButton");
    game.tester.Run(1);
    EXPECT_TRUE(game.Get<Navigator>().IsAnyWindowOpened());
}

TEST(Tutorials, WhoseChainBeginsBeyondTheFirstLevelMissesNothingThatItsLessonsOpen) {
    Pupil pupil([](Container& scene) {
        OnlyGuides({"SoftUpgradesGuide", "GoalsGuide"})(scene);
        auto config = scene.Get<KwoWrapperGameConfig>();
        config.levelChain = R"({"data": [{"levelName": "Level 31"}, {"levelName": "Level 30_1"}]})";
        scene.Keep(config);
    });
    EXPECT_EQ(pupil.game.Get<MainLevelRepository>().CurrentLevelName(), "Level 31");
    EXPECT_TRUE(pupil.game.Get<GuideStatus>().IsGuideComplete("SoftUpgradesGuide"));
}

TEST(Tutorials, AGiftIsShownBeforeTheLessonThatItBrings) {
    for (auto [gift, guide] : {std::pair("reward common_chest 1", "InventoryGuide"),
                               {"reward currency_skip_ticket 1 item_saw 1", "SkipTicketGuide"}}) {
        Pupil pupil(OnlyGuides({guide}));
        auto& navigator = pupil.game.Get<Navigator>();
        pupil.game.tester.Run(5);
        pupil.Run(gift);
        pupil.game.tester.Run(1);
        EXPECT_EQ(pupil.Running(), guide);
        EXPECT_TRUE(navigator.IsAnyWindowOpened() && !navigator.TryGetTopScreen<SkipTicketDescriptionWindow>());
        EXPECT_FALSE(pupil.game.Get<Lesson>().ShownHand());
    }
}

TEST(Tutorials, WhoTapsThroughAGiftPaysNothingWhileItsLessonWaits) {
    Pupil pupil(OnlyGuides({"InventoryGuide"}));
    auto& game = pupil.game;
    game.tester.Run(5);
    pupil.Run("grant currency_crystals 500");
    pupil.Run("reward common_chest 1");
    const Vec2 thumb{781, 551};
    for (int tap = 0; tap < 20; ++tap) {
        game.tester.Run(0.5f);
        game.tester.Tap(thumb);
    }
    EXPECT_EQ(pupil.Running(), "InventoryGuide");
    EXPECT_TRUE(game.tester.Find("CrystalsButton").StageBounds().Contains(thumb)) << "it offers more cards";
    EXPECT_EQ(game.Get<WalletService>().TryGetStorage(Constants::UserResource::CRYSTAL)->Count(), 500);
}

TEST(Tutorials, ACardThatAHastyFingerOpenedDoesNotLockTheGame) {
    Pupil pupil(OnlyGuides({"InventoryGuide"}));
    auto& game = pupil.game;
    game.tester.Run(5);
    pupil.Run("grant currency_stars 900 item_saw 90");
    pupil.Run("follow_hand 1");
    game.tester.Run(1);

    Log::Capture log;
    pupil.Run("window ItemUpgradeWindow");
    game.tester.Run(4);
    EXPECT_TRUE(log.Contains("a button"));
    EXPECT_EQ(pupil.Running(), "");
    game.tester.Tap("Close");
}

TEST(Tutorials, TheFirstTicketIsExplainedOnceNoOtherWindowIsOpen) {
    Pupil pupil(OnlyGuides({"SkipTicketGuide"}));
    auto& game = pupil.game;
    auto& navigator = game.Get<Navigator>();
    game.tester.Run(5);
    game.tester.Tap("SettingsButton");
    pupil.Run("grant currency_skip_ticket 1");
    game.tester.Run(1);
    EXPECT_FALSE(navigator.IsControllerActiveInHistory<SkipTicketDescriptionWindow>());
    EXPECT_EQ(pupil.Running(), "") << "it keeps the window free for other lessons";

    game.tester.Tap("Close");
    game.tester.Run(1);
    EXPECT_THAT(game.tester.Find("DescriptionLabel").Get<Text>().text, testing::HasSubstr("One ticket"));
    EXPECT_EQ(pupil.Running(), "SkipTicketGuide");
    game.tester.Tap("Ok");
    game.tester.Run(0.2f);
    pupil.Run("grant currency_skip_ticket 1");
    EXPECT_EQ(pupil.Running(), "");
    EXPECT_EQ(pupil.steps["SkipTicketGuide"], "1");
}

TEST(Tutorials, TheFirstTicketIsExplainedAfterTheHintForWhichItsWindowWasLeft) {
    Pupil pupil(OnlyGuides({"SkipTicketGuide"}));
    auto& game = pupil.game;
    game.tester.Run(5);
    game.tester.Tap("GoalsButton");
    game.tester.Run(1);
    pupil.Run("grant currency_skip_ticket 1");
    game.tester.Tap("HintButton");
    game.tester.Run(4);
    EXPECT_FALSE(game.Get<Navigator>().IsAnyWindowOpened());
    game.tester.Tap({540, 1000});
    game.tester.Run(3);
    EXPECT_TRUE(game.Get<Navigator>().TryGetTopScreen<SkipTicketDescriptionWindow>());
}

class TransportTutorials : public testing::Test {
protected:
    void Enter(std::string_view level) {
        pupil.Run("skip_level_guides");
        game.Get<GameStateDataLayer>().SetNoAds(true);  // no ad may come in between
        game.Get<FinishLevelCommand>().ForceCompleteLevels(
            PlaceInChain(level, game.Get<GameSettings>().levels, game.Get<KwoWrapperGameConfig>()));
        game.tester.Run(15);
    }
    static bool IsHeld(const TransportSite& site) { return site.stop->connectable.customTransferInterval.has_value(); }

    static constexpr std::string_view withRailroad = "Level 32", withPort = "Level 33_1";
    Pupil pupil;
    RealGame& game = pupil.game;
};

TEST_F(TransportTutorials, GoodsReachACityByTrainEvenIfTheWindowClosesInBetween) {
    Enter(withRailroad);
    pupil.PlayUntil("RailroadStationGuide");
    pupil.Run("follow_guide");
    EXPECT_TRUE(game.Get<Navigator>().TryGetTopScreen<RailroadStationGuideWindow>());

    pupil.PlayUntil("RailroadGuide");
    const auto site = *game.Get<RailroadLessonSite>().chosen;
    pupil.Run("follow_hand 2");
    ExpectThatTapsBesideTheHandMissTheMap(game);
    ASSERT_TRUE(game.Get<Navigator>().TryClose<RailroadWindow>());
    EXPECT_TRUE(IsHeld(site));
    pupil.Run("follow_guide");
    EXPECT_THAT(pupil.steps["RailroadGuide"], testing::MatchesRegex("1 (. )*1"));
    EXPECT_THAT(site.segment->start->storageAdapter->ToSendResource(), SizeIs(1));
    EXPECT_TRUE(site.segment->end->building->connectable.isConnectedFrom);
    EXPECT_FALSE(IsHeld(site) || IsAnythingLocked(game));
}

TEST_F(TransportTutorials, ATapOnTheStationDuringTheRideOpensNoWindowThatNobodyCouldClose) {
    Enter(withRailroad);
    pupil.PlayUntil("RailroadGuide");
    const auto station = game.Get<RailroadLessonSite>().chosen->stop->hex;
    pupil.Run("follow_hand 3");
    game.tester.Run(1);
    game.tester.Tap("RailroadWindow/Close");
    for (int taps = 0; taps < 4; ++taps) {
        game.tester.Run(0.3f);
        game.tester.Tap(game.PointOf(station));
        EXPECT_FALSE(game.Get<Navigator>().IsAnyWindowOpened()) << taps;
    }
    pupil.Run("follow_guide");
    EXPECT_TRUE(game.Get<GuideStatus>().IsGuideComplete("RailroadGuide"));
    EXPECT_FALSE(IsAnythingLocked(game));
}

TEST_F(TransportTutorials, ASkippedLessonLetsItsStationSendAgain) {
    Enter(withRailroad);
    pupil.PlayUntil("RailroadGuide");
    const auto site = *game.Get<RailroadLessonSite>().chosen;
    pupil.Run("follow_hand 1");
    ASSERT_TRUE(IsHeld(site));
    pupil.Run("skip_guide");
    EXPECT_FALSE(IsHeld(site) || IsAnythingLocked(game));
}

TEST_F(TransportTutorials, TheLessonOfThePortWaitsForADamagedSender) {
    Enter(withPort);
    for (Hex hex : game.Get<Map>().GetHexesForSector(1)) game.Get<OpenHexCommand>().OpenHexForFree(hex);
    pupil.Run("follow_guide");
    auto& destruction = game.Get<BuildingDestructionInfo>();
    for (auto& building : game.Get<Buildings>().All()) destruction.TryDamageBuilding(building, 1000);
    ASSERT_TRUE(game.Get<TryUnlockSectorCommand>().TryUnlockSector(2, UnlockMode::Force).IsDone());
    game.tester.Run(1);
    EXPECT_EQ(pupil.Running(), "");

    game.Get<WalletService>().Coin().Add(1'000'000);
    for (auto& building : game.Get<Buildings>().All())
        if (building.isDamaged) ASSERT_TRUE(destruction.TryRepairBuilding(building).IsDone());
    game.tester.Run(0.1f);
    ASSERT_EQ(pupil.Running(), "PortGuide");

    game.Get<Navigator>().CloseAll();
    ASSERT_TRUE(game.application.loop.RunUntil([&] { return game.Get<Lesson>().ShownHand().has_value(); }));
    auto& sender = *game.Get<PortLessonSite>().chosen->closestProductionBuilding;
    destruction.TryDamageBuilding(sender, 1000);
    EXPECT_FALSE(sender.isDamaged) << "no line could start there, and no popup opens for the repair";
}

TEST_F(TransportTutorials, AVillagesWindowWaitsForTheEndOfTheRailroadsLesson) {
    Enter(withRailroad);
    pupil.PlayUntil("RailroadGuide");
    pupil.Run("follow_hand 1");
    game.Get<VillageRewardGivers>().Gifted.Raise({VillageRewardType::FreeGold, 100});
    game.tester.Run(1);
    EXPECT_FALSE(game.Get<Navigator>().IsAnyWindowOpened());
    pupil.Run("follow_guide");
    game.tester.Run(1);
    EXPECT_TRUE(game.Get<Navigator>().IsControllerActiveInHistory<VillageRewardWindow>());
}

TEST_F(TransportTutorials, TheCameraRidesWithTheBoatWhenThePortsWindowCloses) {
    Enter(withPort);
    pupil.PlayUntil("PortGuide");
    const auto site = *game.Get<PortLessonSite>().chosen;
    pupil.Run("follow_guide");
    const auto& port = *game.Get<MapPortService>().Find(*site.stop);
    EXPECT_EQ(pupil.steps["Port Guide"], "1");
    EXPECT_THAT(port.storageAdapter.ToSendResource(), SizeIs(1));
    EXPECT_FALSE(IsHeld(site) || IsAnythingLocked(game));

    game.tester.Tap("Close");
    game.tester.Run(1);
    const auto boat = game.PointOf(hexLayout.PixelToHex(port.boatAnimation.GetPose().position));
    EXPECT_LT((boat - game.Get<DragCamera>().MainCamera().screen / 2).Length(), 40);
}

TEST_F(TransportTutorials, AFactoryWithTwoInputsIsExplainedAlsoWhenTheGameEndedBefore) {
    Enter(withPort);
    pupil.PlayUntil("TwoResourceBuildingGuide");
    Restart(game);
    pupil.Run("follow_guide");
    auto* window = game.Get<Navigator>().TryGetTopScreen<TwoResourcesBuildingDescriptionWindow>();
    ASSERT_TRUE(window);
    auto& factory = *std::ranges::find_if(game.Get<Buildings>().All(), [](auto& each) {
        return each.open && each.generator && each.generator->in.size() == 2;
    });
    EXPECT_EQ(window->node.Find<Image>("MainBuilding").picture,
              game.application.pictures.Load(factory.data->buildingImage, "test"));
    EXPECT_EQ(pupil.steps["TwoResourceBuildingGuide"], "1");
}

}  // namespace
}  // namespace mapwright
