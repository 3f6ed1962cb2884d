#include "HeadlessApplication.h"
#include "SmallLevel.h"
#include "Witnesses.h"
#include "engine/run/Tester.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Visuals.h"
#include "shell/overlays/InstallOverlays.h"
#include "shell/overlays/MapPointers.h"
#include "shell/overlays/PopupsController.h"
#include "shell/overlays/SectorLockUI.h"
#include "shell/overlays/WorldSpaceUI.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {
namespace {

// A small level with everything that floats over it.
class MapOverlaysTest : public testing::Test, protected SmallLevel {
protected:
    MapOverlaysTest() {
        Place("Forest", {-2, 0});
        Place("Sawmill", {0, 0});
    }

    void Start() {
        level = &Load();
        auto& scene = level->Scene();
        scene.Give(application.input);
        scene.Give<IAudioService>(sounds);
        scene.Give<IAdsManager>(ads);
        scene.Bind<AdsService>();
        scene.Bind<DragCamera>();
        InstallOverlays(scene);
        camera = &scene.Get<DragCamera>();
        camera->SetScreen(application.stage.Size());
        camera->MoveCameraToHex(Hex{});
        labels = &AddLayer<WorldSpaceUI>();
        locks = &AddLayer<SectorLockUI>(*labels);
        popup = &AddLayer<BuildingPopup>(*labels);
        popups = &scene.Get<PopupsController>();
        popups->SetPopup(*popup);
        application.loop.Step();
    }

    template <class Layer>
    Layer& AddLayer(auto&... values) {
        auto& node = application.stage.Root().AddChild();
        node.place = {.anchorMin = {0, 0}, .anchorMax = {1, 1}, .pivot = {0, 0}};
        return node.Add(level->Scene().Make<Layer>(node, values...));
    }

    HeadlessApplication application;
    Tester finger{application};
    PlayedSounds sounds;
    ShownAds ads;
    LevelWithoutWindow* level = nullptr;
    DragCamera* camera = nullptr;
    WorldSpaceUI* labels = nullptr;
    SectorLockUI* locks = nullptr;
    BuildingPopup* popup = nullptr;
    PopupsController* popups = nullptr;
};

TEST_F(MapOverlaysTest, PricesStandOnTheHexesThatCanBeOpened) {
    Start();
    auto& level = *this->level;
    auto hexes = labels->PricedHexes();
    EXPECT_THAT(hexes, testing::Contains(Hex(-3, 0)));
    EXPECT_THAT(hexes, testing::Not(testing::Contains(Hex(-4, 0))));
    EXPECT_THAT(hexes, testing::Not(testing::Contains(Hex(3, 0)))) << "in a locked sector";
    EXPECT_EQ(level.Get<OpenHexCommand>().TryOpenHex({-3, 0}), Refusal::None);
    hexes = labels->PricedHexes();
    EXPECT_THAT(hexes, testing::Contains(Hex(-4, 0)));
    EXPECT_THAT(hexes, testing::Not(testing::Contains(Hex(-3, 0))));
}

TEST_F(MapOverlaysTest, TheNextSectorIsSoldOnceAndOnlyWhenItIsNext) {
    Start();
    auto& level = *this->level;
    auto& coin = level.Get<WalletService>().Coin();
    auto& panel = *locks->PanelOf(2);
    EXPECT_TRUE(panel.Find("Waiting").Active());
    EXPECT_FALSE(panel.Find("Next").Active());

    for (Hex hex : level.map().GetHexesForSector(1)) level.Get<OpenHexCommand>().OpenHexForFree(hex);
    camera->MoveCameraToHex(Hex(4, 0));
    coin.Set(249);
    finger.Run(0.1f);
    EXPECT_TRUE(panel.Find("Next").Active());
    auto& button = panel.Find<Button>("UnlockButton");
    EXPECT_TRUE(button.node.Get<Shape>().muted);
    button.Click();
    finger.Run(0.6f);
    EXPECT_GT(panel.Find("HintCoins").alpha, 0.9f);
    EXPECT_EQ(coin.Count(), 249);

    coin.Set(1000);
    finger.Run(0.1f);
    EXPECT_FALSE(button.node.Get<Shape>().muted);
    button.Click();
    button.Click();
    EXPECT_EQ(coin.Count(), 750);
    EXPECT_THAT(sounds.played, testing::ElementsAre("zone_unlock"));
    finger.Run(0.1f);
    EXPECT_EQ(locks->PanelOf(2), nullptr);
}

TEST_F(MapOverlaysTest, ASignAtTheEdgeLeadsToWhatWaitsBeyondIt) {
    Start();
    AddLayer<MapPointers>();
    camera->MoveCameraToHex(Hex(-5, 0));
    finger.Run(0.1f);
    EXPECT_FALSE(finger.CanSee("MapPointer")) << "nothing waits";
    for (Hex hex : level->map().GetHexesForSector(1)) level->Get<OpenHexCommand>().OpenHexForFree(hex);
    finger.Run(0.1f);
    finger.Tap("MapPointer");
    finger.Run(0.8f);
    EXPECT_FALSE(finger.CanSee("MapPointer"));
    EXPECT_TRUE(locks->PanelOf(2)->Active());
}

TEST_F(MapOverlaysTest, ATapOnABuildingOpensThePopupThatUpgradesIt) {
    Start();
    auto& level = *this->level;
    auto& forest = level.At({-2, 0});
    auto tap = [&](Hex hex) { level.Get<Signals>().Get<ClickOnBuildingSignal>().Raise({level.At(hex)}); };
    tap({0, 0});
    finger.Run(0.4f);
    EXPECT_TRUE(popup->View().Find("Inputs").Active());
    finger.Tap({5, 5});
    EXPECT_EQ(popup->Shown(), nullptr);

    tap(forest.hex);
    finger.Run(0.4f);
    EXPECT_FALSE(popup->View().Find("Inputs").Active());
    EXPECT_EQ(popup->View().Find<Text>("Now").text, "2 offline_earnings_popup_s");
    finger.Tap("UpgradeButton");
    EXPECT_EQ(forest.level, 2);
    finger.Run(0.1f);
    EXPECT_EQ(popup->Shown(), &forest);
    EXPECT_EQ(popup->View().Find<Text>("Now").text, "1 offline_earnings_popup_s");
    EXPECT_FALSE(popup->View().Find("UpgradeButton").Active());
    EXPECT_THAT(sounds.played, testing::ElementsAre("small_popup", "small_popup", "upgrade"));

    popups->IsBlockedByTutorial = true;
    finger.Tap({5, 5});
    tap({0, 0});
    EXPECT_EQ(popup->Shown(), &forest);
    popups->Hide();
    EXPECT_EQ(popup->Shown(), nullptr);
}

TEST_F(MapOverlaysTest, AFulfilledQuestPaysFromItsPopup) {
    AddQuest({1, 0}, {.tasks = {Goods("wood", 3)}, .awards = {Goods(Constants::UserResource::CRYSTAL, 1)}});
    Start();
    auto& quest = level->At({1, 0});
    popups->ShowPopupForBuilding(quest);
    finger.Run(0.4f);
    EXPECT_FALSE(finger.CanSee("CollectButton"));
    quest.FindByResource("wood")->Set(3);
    finger.Run(0.1f);
    finger.Tap("CollectTwiceButton");
    auto crystals = [&] { return level->Get<WalletService>().GetAmount(Constants::UserResource::CRYSTAL); };
    EXPECT_EQ(crystals(), 0);
    const Amount award = level->Get<MapQuestsFeature>().Find(quest)->awards.at(0).amount;
    ads.OnRewardedStateClose.Raise(true);
    EXPECT_EQ(crystals(), 2 * award);
    EXPECT_EQ(popup->Shown(), nullptr);
    EXPECT_FALSE(quest.spawned);
}

TEST_F(MapOverlaysTest, AWatchedAdUpgradesTheBuildingItWasWatchedFor) {
    Start();
    auto &forest = level->At({-2, 0}), &sawmill = level->At({0, 0});
    popups->ShowPopupForBuilding(forest);
    finger.Run(0.4f);
    finger.Tap("AdsButton");
    popups->CloseAll();
    popups->ShowPopupForBuilding(sawmill);
    const auto coins = level->Coins();
    ads.OnRewardedStateClose.Raise(true);
    EXPECT_EQ(forest.level, 2);
    EXPECT_EQ(sawmill.level, 1);
    EXPECT_GE(level->Coins(), coins);
    EXPECT_EQ(popup->Shown(), &forest);
}

}  // namespace
}  // namespace mapwright
