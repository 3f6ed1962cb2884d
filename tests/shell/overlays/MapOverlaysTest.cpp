#include "RealGame.h"
#include "SmallLevel.h"
#include "Witnesses.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Visuals.h"
#include "features/enemies/BuildingDestructionInfo.h"
#include "services/wrapper/LocalizationManager.h"
#include "shell/overlays/PopupsController.h"
#include "shell/overlays/SectorLockUI.h"
#include "shell/overlays/TilesPricesUI.h"

namespace mapwright {
namespace {

// The real game on a small level.
class MapOverlaysTest : public testing::Test, protected SmallLevel {
protected:
    MapOverlaysTest() {
        Place("Forest", {-2, 0});
        Place("Sawmill", {0, 0});
    }

    void Start() {
        game.emplace([this](Container& scene) {
            Install(scene);
            scene.Give<IAudioService>(sounds);
            scene.Give<IAdsManager>(ads);
        });
        finger = &game->tester;
        camera = &Get<DragCamera>();
        locks = &Get<SectorLockUI>();
        popup = &Get<BuildingPopup>();
        popups = &Get<PopupsController>();
        finger->Run(5);  // the camera arrives
    }

    template <class Service>
    Service& Get() {
        return game->Get<Service>();
    }
    Building& At(Hex hex) { return *Get<Buildings>().TryGetBuilding(hex); }

    PlayedSounds sounds;
    ShownAds ads;
    std::optional<RealGame> game;
    Tester* finger = nullptr;
    DragCamera* camera = nullptr;
    SectorLockUI* locks = nullptr;
    BuildingPopup* popup = nullptr;
    PopupsController* popups = nullptr;
};

TEST_F(MapOverlaysTest, PricesStandOnTheHexesThatCanBeOpened) {
    Start();
    auto hexes = Get<TilesPricesUI>().PricedHexes();
    EXPECT_THAT(hexes, testing::Contains(Hex(-3, 0)));
    EXPECT_THAT(hexes, testing::Not(testing::Contains(Hex(-4, 0))));
    EXPECT_THAT(hexes, testing::Not(testing::Contains(Hex(3, 0)))) << "in a locked sector";
    EXPECT_EQ(Get<OpenHexCommand>().TryOpenHex({-3, 0}), Refusal::None);
    hexes = Get<TilesPricesUI>().PricedHexes();
    EXPECT_THAT(hexes, testing::Contains(Hex(-4, 0)));
    EXPECT_THAT(hexes, testing::Not(testing::Contains(Hex(-3, 0))));
}

TEST_F(MapOverlaysTest, PanelsAndAnOpenPopupFollowTheLanguage) {
    Start();
    popups->ShowPopupForBuilding(At({-2, 0}));
    auto texts = [&] {
        std::string all;
        for (auto* view : {locks->PanelOf(2), &popup->View()})
            view->ForEach<Text>(
                [&](Text& text) { all += text.node.Active() || text.node.name == "PriceText" ? text.text + "|" : ""; });
        return all;
    };
    EXPECT_THAT(texts(), testing::AllOf(testing::HasSubstr("Region 2"), testing::HasSubstr("2s")));
    Get<LocalizationManager>().OverrideSystemLanguage(SystemLanguage::Ukrainian);
    finger->Run(0.1f);
    EXPECT_THAT(texts(), testing::Not(testing::ContainsRegex("Region|Unlock|[0-9]s")));
}

TEST_F(MapOverlaysTest, TheNextSectorIsSoldOnceAndOnlyWhenItIsNext) {
    Start();
    auto& coin = Get<WalletService>().Coin();
    auto& panel = *locks->PanelOf(2);
    EXPECT_TRUE(panel.Find("Waiting").Active());
    EXPECT_FALSE(panel.Find("Next").Active());

    for (Hex hex : Get<Map>().GetHexesForSector(1)) Get<OpenHexCommand>().OpenHexForFree(hex);
    camera->MoveCameraToHex(Hex(4, 0));
    coin.Set(249);
    finger->Run(0.1f);
    EXPECT_TRUE(panel.Find("Next").Active());
    auto& button = panel.Find<Button>("UnlockButton");
    EXPECT_TRUE(button.node.Get<Shape>().muted);
    auto& haptics = Get<Haptics>();
    haptics.TakePlayed();
    button.Click();
    finger->Run(0.6f);
    EXPECT_GT(panel.Find("HintCoins").alpha, 0.9f);
    EXPECT_THAT(haptics.TakePlayed(), testing::Not(testing::Contains(HapticPreset::Success)));
    EXPECT_EQ(coin.Count(), 249);

    coin.Set(1000);
    finger->Run(0.1f);
    EXPECT_FALSE(button.node.Get<Shape>().muted);
    button.Click();
    button.Click();
    EXPECT_EQ(coin.Count(), 750);
    EXPECT_THAT(sounds.played, testing::ElementsAre("zone_unlock"));
    EXPECT_THAT(haptics.TakePlayed(), testing::Contains(HapticPreset::Success));
    finger->Run(0.1f);
    EXPECT_EQ(locks->PanelOf(2), nullptr);
}

TEST_F(MapOverlaysTest, TheTapThatClosesAPopupRemovesNoLine) {
    Start();
    auto &forest = At({-2, 0}), &sawmill = At({0, 0});
    auto& lines = Get<ConnectionsService>();
    lines.Create(forest, sawmill);
    const auto tap = [&](Hex hex) { finger->Tap(game->PointOf(hex)); };
    tap(sawmill.hex);
    ASSERT_EQ(popup->Shown(), &sawmill);
    tap({-1, 0});
    EXPECT_FALSE(popup->Shown());
    EXPECT_TRUE(lines.HasConnection(forest, sawmill));

    popups->ShowPopupForBuilding(sawmill);
    tap(forest.hex);
    EXPECT_EQ(popup->Shown(), &forest);
    popups->CloseAll();
    tap({-1, 0});
    EXPECT_FALSE(lines.HasConnection(forest, sawmill)) << "nothing was open";
}

TEST_F(MapOverlaysTest, ASignAtTheEdgeLeadsToWhatWaitsBeyondIt) {
    Start();
    camera->MoveCameraToHex(Hex(-5, 0));
    finger->Run(0.1f);
    EXPECT_FALSE(finger->CanSee("NewSectorPointer")) << "nothing waits";
    for (Hex hex : Get<Map>().GetHexesForSector(1)) Get<OpenHexCommand>().OpenHexForFree(hex);
    finger->Run(0.1f);
    finger->Tap("NewSectorPointer");
    finger->Run(0.8f);
    EXPECT_FALSE(finger->CanSee("NewSectorPointer"));
    EXPECT_TRUE(locks->PanelOf(2)->Active());
}

TEST_F(MapOverlaysTest, ASectorForSaleHasItsPanelOrItsSignButNeverBoth) {
    Start();
    for (Hex hex : Get<Map>().GetHexesForSector(1)) Get<OpenHexCommand>().OpenHexForFree(hex);
    for (auto command : {"boost speed", "boost income"}) game->application.commands.Run(command);  // their bars show
    const Hex lock = Get<MapSectors>().GetSectorLock(2)->hex.HexRound();
    int timesBehindBars = 0;
    for (float size : {5.f, 7.f})
        for (int rows = -8; rows <= 8; ++rows) {
            const Hex middle(lock.q - rows / 2, lock.r + rows);
            if (!Get<Map>().Find(middle)) continue;
            game->application.commands.Run(fmt::format("zoom {}", size));
            camera->MoveCameraToHex(middle);
            finger->Run(1);
            const float height = game->PointOf(lock).y;
            timesBehindBars += height > 0 && height < Get<Hud>().FreeArea().y;
            EXPECT_NE(locks->PanelOf(2)->Active(), finger->CanSee("NewSectorPointer")) << size << " " << rows;
        }
    EXPECT_GT(timesBehindBars, 0);
}

TEST_F(MapOverlaysTest, ALockLeavesTheScreenWithoutALeap) {
    Start();
    camera->SetClampEnabled(false);
    const auto lock = Get<MapSectors>().GetSectorLock(2)->hex;
    for (const Vec2 way : {Vec2{1, 0}, {-1, 0}, {-0.5f, 1}, {0.5f, -1}}) {
        SCOPED_TRACE(fmt::format("{} {}", way.x, way.y));
        std::optional<Vec2> before;
        for (float step = 0; step < 120; ++step) {
            const Vec2 moved = way * (step * 0.1f);
            camera->MoveCameraToHex(FractionalHex(lock.q + moved.x, lock.r + moved.y));
            finger->Run(0.02f);
            const Vec2 place = locks->PanelOf(2)->place.position;
            if (before) EXPECT_LT((place - *before).Length(), 50) << step;
            before = place;
        }
        EXPECT_EQ(locks->PanelOf(2)->alpha, 0);
    }
}

TEST_F(MapOverlaysTest, ASignThatWaitsStaysOnItsOwnLandAndASaleMakesRoomForAPopup) {
    const Hex border{2, -3};
    Place("Forest", border);
    Start();
    camera->SetClampEnabled(false);
    const Hex lock = Get<MapSectors>().GetSectorLock(2)->hex.HexRound();
    auto& panel = *locks->PanelOf(2);
    for (int rows = 0; rows < 9; ++rows) {
        camera->MoveCameraToHex(FractionalHex(lock.q - rows / 2.0, lock.r + rows));
        finger->Run(0.1f);
        if (panel.alpha > 0) EXPECT_LT((panel.StagePoint() - game->PointOf(lock)).Length(), 100) << rows;
    }
    EXPECT_EQ(panel.alpha, 0);

    for (Hex hex : Get<Map>().GetHexesForSector(1)) Get<OpenHexCommand>().OpenHexForFree(hex);
    camera->MoveCameraToHex(border);
    finger->Run(0.1f);
    EXPECT_TRUE(panel.Active());
    const Vec2 place = panel.Find("UnlockButton").StageBounds().Center();
    popups->ShowPopupForBuilding(At(border));
    finger->Run(0.5f);
    EXPECT_FALSE(panel.Active());
    finger->Tap(place);
    EXPECT_FALSE(popup->Shown());
    auto& coins = Get<WalletService>().Coin();
    coins.Set(1000);
    finger->Run(0.5f);
    EXPECT_TRUE(panel.Active());
    finger->Tap(place);
    EXPECT_LT(coins.Count(), 1000) << "the first tap was beside the popup";
}

TEST_F(MapOverlaysTest, TappingOnAfterTheLastUpgradeBuysNoRegion) {
    const Hex border{2, 1};
    Place("Forest", border);
    Start();
    camera->SetClampEnabled(false);
    for (Hex hex : Get<Map>().GetHexesForSector(1)) Get<OpenHexCommand>().OpenHexForFree(hex);
    game->application.commands.Run("zoom 8");
    camera->MoveCameraToHex(Hex(5, -1));
    popups->ShowPopupForBuilding(At(border));
    finger->Run(0.5f);
    auto& coins = Get<WalletService>().Coin();
    coins.Set(1000);
    const Vec2 place = popup->View().Find("UpgradeButton").StageBounds().Center();
    for (int tap = 0; tap < 6; ++tap) {
        finger->Tap(place);
        finger->Run(0.27f);
    }
    EXPECT_EQ(coins.Count(), 900) << "for the upgrade";
    finger->Run(1);
    finger->Tap(place);
    EXPECT_EQ(coins.Count(), 650) << "the region's price is there now";
}

TEST_F(MapOverlaysTest, APanelThatPassesUnderTheFingerSellsNothing) {
    Start();
    for (Hex hex : Get<Map>().GetHexesForSector(1)) Get<OpenHexCommand>().OpenHexForFree(hex);
    auto& coins = Get<WalletService>().Coin();
    coins.Set(1000);
    const auto tap = [&] { finger->Tap(locks->PanelOf(2)->Find("UnlockButton").StageBounds().Center()); };
    camera->MoveCameraToHexTween(Get<MapSectors>().GetSectorLock(2)->hex, 0.5f);
    finger->Run(0.3f);
    tap();
    EXPECT_EQ(coins.Count(), 1000);
    finger->Run(0.5f);
    tap();
    EXPECT_LT(coins.Count(), 1000);
}

TEST_F(MapOverlaysTest, OneThumbMayStopTheMapWhileTheOtherBuysARegion) {
    Start();
    for (Hex hex : Get<Map>().GetHexesForSector(1)) Get<OpenHexCommand>().OpenHexForFree(hex);
    Get<WalletService>().Coin().Set(1000);
    camera->MoveCameraToHexTween(Get<MapSectors>().GetSectorLock(2)->hex, 0.5f);
    finger->Run(0.45f);
    auto& input = game->application.input;
    input.Press(7, {300, 500});
    finger->Run(0.2f);
    finger->Tap(locks->PanelOf(2)->Find("UnlockButton").StageBounds().Center());
    finger->Run(0.1f);
    EXPECT_EQ(locks->PanelOf(2), nullptr);
    input.Release(7);
    finger->Run(0.1f);
}

TEST_F(MapOverlaysTest, ATapOnABuildingOpensThePopupThatUpgradesIt) {
    Start();
    auto& forest = At({-2, 0});
    auto tap = [&](Hex hex) { finger->Tap(game->PointOf(hex)); };
    const Vec2 besideTheHud{540, 400};
    tap({0, 0});
    finger->Run(0.4f);
    EXPECT_TRUE(popup->View().Find("Inputs").Active());
    finger->Tap(besideTheHud);
    EXPECT_EQ(popup->Shown(), nullptr);

    tap(forest.hex);
    finger->Run(0.4f);
    EXPECT_FALSE(popup->View().Find("Inputs").Active());
    EXPECT_EQ(popup->View().Find<Text>("Now").text, "2s");
    finger->Tap("UpgradeButton");
    EXPECT_EQ(forest.level, 2);
    finger->Run(0.1f);
    EXPECT_EQ(popup->Shown(), &forest);
    EXPECT_EQ(popup->View().Find<Text>("Now").text, "1s");
    EXPECT_FALSE(popup->View().Find("UpgradeButton").Active());
    EXPECT_THAT(sounds.played, testing::ElementsAre("small_popup", "small_popup", "click_action", "upgrade"));

    popups->IsBlockedByTutorial = true;
    finger->Tap(besideTheHud);
    tap({0, 0});
    EXPECT_EQ(popup->Shown(), &forest);
    popups->Hide();
    EXPECT_EQ(popup->Shown(), nullptr);
}

TEST_F(MapOverlaysTest, AWatchedAdUpgradesTheBuildingItWasWatchedFor) {
    Start();
    auto &forest = At({-2, 0}), &sawmill = At({0, 0});
    popups->ShowPopupForBuilding(forest);
    finger->Run(0.4f);
    finger->Tap("AdsButton");
    popups->CloseAll();
    popups->ShowPopupForBuilding(sawmill);
    const auto coins = Get<WalletService>().Coin().Count();
    ads.OnRewardedStateClose.Raise(true);
    EXPECT_EQ(forest.level, 2);
    EXPECT_EQ(sawmill.level, 1);
    EXPECT_GE(Get<WalletService>().Coin().Count(), coins);
    EXPECT_EQ(popup->Shown(), &forest);
}

// On the first island, the camera can't bring everything to the middle.
TEST(SignOnFirstIslandTest, ASlowSecondTapOnItBuysNoRegion) {
    RealGame game;
    game.tester.Run(5);  // the camera arrives
    for (Hex hex : game.Get<Map>().GetHexesForSector(1)) game.Get<OpenHexCommand>().OpenHexForFree(hex);
    auto& coins = game.Get<WalletService>().Coin();
    coins.Set(10'000);
    game.Get<DragCamera>().MoveCameraToHex(Hex(6, 10));
    game.tester.Run(1);
    const Vec2 place = game.tester.Find("NewSectorPointer").StageBounds().Center();
    for (int tap = 0; tap < 2; ++tap) {
        game.tester.Tap(place);
        game.tester.Run(0.6f);
    }
    EXPECT_EQ(coins.Count(), 10'000);
    game.tester.Run(0.5f);
    game.tester.Tap(place);
    EXPECT_LT(coins.Count(), 10'000) << "but once the player has seen its price";
}

TEST(SignOnFirstIslandTest, AThirdTapOnItPressesNothingInThePopup) {
    RealGame game;
    game.tester.Run(5);  // the camera arrives
    game.Get<WalletService>().Coin().Set(10'000);
    auto& forest = *game.Get<Buildings>().TryGetBuilding({4, 8});
    game.Get<BuildingDestructionInfo>().TryDamageBuilding(forest, 100);
    game.Get<DragCamera>().MoveCameraToHex(Hex(10, 4));
    game.tester.Run(1);
    const Vec2 place = game.tester.Find("FirePointer").StageBounds().Center();
    for (int tap = 0; tap < 3; ++tap) {
        game.tester.Tap(place);
        game.tester.Run(0.47f);
    }
    EXPECT_TRUE(forest.isDamaged);
    game.tester.Run(0.5f);
    game.tester.Tap(place);
    EXPECT_FALSE(forest.isDamaged) << "but once the player has seen the button";
}

}  // namespace
}  // namespace mapwright
