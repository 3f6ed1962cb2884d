// What the player sees of the map, checked on the pixels of the real game.
#include "SmallGame.h"
#include "Snapshot.h"
#include "shell/view/IMapLayer.h"
#include "shell/view/Scenery.h"
#include "world/economy/MapQuestsFeature.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/economy/UpgradeBuildingCommand.h"

namespace mapwright {
namespace {

constexpr Color white, pink = Color::FromHex(0xFF00FF), gold = Color::FromHex(0xFFC93C);
constexpr Vec2 wholeHex{90, 110};

// Makes every building a pink disc, so that its pixels can be counted.
struct PinkBuildings : IMapLayer {
    explicit PinkBuildings(Pictures& pictures) : disc(pictures.Load("Assets/Pictures/Effects/disc.svg", "test")) {}
    void AddTo(const MapFrame&) override {}
    void ChangeSprite(const Building&, WorldSprite& sprite) override {
        sprite.picture = disc;
        sprite.tint = pink;
        sprite.grey = false;
    }
    Picture disc;
};

class MapViewTest : public testing::Test, protected SmallGame {
protected:
    void Start(const Module& extra = {}) {
        SmallGame::Start([extra](Container& scene) {
            scene.Keep(MapColorSettings::Load(Files()));
            if (extra) extra(scene);
        });
    }
    void StartInPink() {
        Start([](Container& scene) { scene.Bind<PinkBuildings>().As<IMapLayer>(); });
    }
    Snapshot Look() { return Snapshot(game->application); }
    Vec2 PointOf(FractionalHex hex, float height = 0) {
        return Get<DragCamera>().MainCamera().WorldToScreen(At3(hex, height)).point;
    }
    int Count(Color color, FractionalHex hex, Vec2 reach = wholeHex) {
        return Look().Count(color, PointOf(hex), reach);
    }

private:
    static Vec3 At3(FractionalHex hex, float height) { return mapwright::At(hexLayout.HexToPixel(hex), height); }
};

TEST(MapColorSettings, NoLandLooksLikeTheSea) {
    const Color sea = Color::FromHex(0x4BAEDD);
    const auto settings = MapColorSettings::Load(Files());
    for (auto* palettes : {&settings.hexColors, &settings.playersColors})
        for (auto& palette : *palettes)
            for (Color land : palette.colors)
                EXPECT_GT(std::hypot(land.r - sea.r, land.g - sea.g, land.b - sea.b), 0.27f) << palette.colorName;
}

TEST_F(MapViewTest, ABorderRunsBetweenTwoLockedSectors) {
    for (auto& tile : map.tiles) tile.sector = tile.q < 0 ? 3 : tile.q < 2 ? 2 : 1;
    Start();
    const Color border = Color::FromHex(0xD5DFEC);
    EXPECT_GT(Count(border, {-0.5, 0}, {15, 10}), 100);
    EXPECT_EQ(Count(border, {0.5, 0}, {15, 10}), 0);
}

TEST_F(MapViewTest, TheBuildingsOfASectorShowOnceItIsBought) {
    const Hex forest{3, -2};
    Place("Forest", forest);
    StartInPink();
    EXPECT_EQ(Count(pink, forest), 0);
    ASSERT_EQ(Get<TryUnlockSectorCommand>().TryUnlockSector(2, UnlockMode::Force), Refusal::None);
    Play(4);
    EXPECT_GT(Count(pink, forest), 5000);
}

TEST_F(MapViewTest, MountainsHaveTheirVariantSizeRotationAndTheColourOfTheLand) {
    const Hex hex{0, 0};
    Place("Mountains", hex);
    auto rockOf = [&](int number, float size, float rotation) {
        map.mountainsData = {{{hex.q, hex.r}, number, size, rotation}};
        Start();
        Get<Map>().Edit(hex).mountainsColor = pink;
        return Count(pink, hex, {150, 200});
    };
    const int plain = rockOf(0, 1, 0);
    EXPECT_GT(plain, 1000);
    EXPECT_NEAR(rockOf(0, 1.5f, 0), plain * 2.25, plain * 0.3);
    EXPECT_GT(std::abs(rockOf(0, 1, 120) - plain), 100);
    EXPECT_GT(std::abs(rockOf(2, 1, 0) - plain), 100);
    EXPECT_EQ(rockOf(3, 0, 0), plain) << "what a level gets wrong still shows";
}

TEST_F(MapViewTest, AnOpenedHexJumpsAndTurnsOver) {
    const Hex hex{-1, 3};
    Start();
    const Color closed = Get<Map>().Edit(hex).color = pink;
    auto inTheAir = [&](Color color) { return Look().Count(color, PointOf(hex, 1.6f), {60, 12}); };
    EXPECT_EQ(inTheAir(closed), 0);
    game->tester.Tap(PointOf(hex));
    const Color open = Get<Map>().Edit(hex).color = gold;
    Play(0.06f);
    EXPECT_GT(inTheAir(closed), 1000);
    Play(0.13f);
    EXPECT_EQ(inTheAir(closed), 0);
    EXPECT_GT(inTheAir(open), 1000);
    Play(0.15f);
    EXPECT_EQ(inTheAir(open), 0);
}

TEST_F(MapViewTest, ACampGrowsItsMerchantFollowsAndBothLeaveSlowly) {
    const Hex hex{0, 0};
    const Color coat = Color::FromHex(0x4B9FEA);
    AddQuest(hex, {.tasks = {Goods("wood", 1)}, .lockBySector = 1, .openHexesCountAfterUnlockSector = 20});
    struct WhiteCamp : PinkBuildings {
        using PinkBuildings::PinkBuildings;
        void ChangeSprite(const Building&, WorldSprite& sprite) override { sprite.picture = disc; }
    };
    Start([](Container& scene) { scene.Bind<WhiteCamp>().As<IMapLayer>(); });
    auto camp = [&] { return Look().Count(white, PointOf(hex) + Vec2{0, 50}, {90, 70}); };
    EXPECT_EQ(camp(), 0);

    Get<OpenHexCommand>().OpenHexForFree({-3, 0});
    Play(0.15f);
    const int young = camp();
    Play(0.2f);
    EXPECT_EQ(Count(coat, hex), 0);
    Play(1.5f);
    const int grown = camp();
    EXPECT_LT(young, grown / 10);
    EXPECT_GT(Count(coat, hex), 100);

    auto& building = At(hex);
    building.storages[0]->Set(1);
    ASSERT_EQ(Get<MapQuestsFeature>().TryCollectQuest(building), Refusal::None);
    Play(1.95f);
    EXPECT_NEAR(camp(), grown, grown / 5);
    Play(0.3f);
    EXPECT_NEAR(camp(), grown / 4, grown / 6);
    Play(1);
    EXPECT_EQ(camp(), 0);
}

TEST_F(MapViewTest, TheArrowOfANewLineRunsToItsTargetRestsAndFadesWithTheZoom) {
    const Hex forest{-2, 0}, city{2, 0};
    Place("Forest", forest);
    Place("City", city);
    // Only an arrow is wider than its line.
    auto arrowAt = [&](float distance) {
        const auto place = mapwright::At(hexLayout.HexToPixel(forest) + Vec2{distance, 0.24f}, 0.35f);
        return Look().Count(white, Get<DragCamera>().MainCamera().WorldToScreen(place).point, {30, 2}) > 0;
    };
    auto connect = [&] {
        Start();
        At(forest).generator->Stop();
        At(forest).generator->out->Set(0);
        DrawLine(forest, city);
    };
    connect();
    Play(0.6f);
    EXPECT_TRUE(arrowAt(3.5f));
    EXPECT_FALSE(arrowAt(1.3f));
    Play(1);
    EXPECT_FALSE(arrowAt(3.5f));
    EXPECT_TRUE(arrowAt(1.3f));
    Get<DragCamera>().SetCameraSize(15);
    Play(0.1f);
    EXPECT_FALSE(arrowAt(1.3f));

    config.areConnectionArrowsEnabled = 0;
    connect();
    Play(2);
    EXPECT_FALSE(arrowAt(1.3f));
}

TEST_F(MapViewTest, ALineThatTheFingerRemovesSnapsInRed) {
    Place("Forest", {-2, 0});
    Place("City", {1, 0});
    Start();
    for (float size : {9.f, 15.f}) {
        Get<DragCamera>().SetCameraSize(size);
        DrawLine({-2, 0}, {1, 0});
        Play(0.5f);
        const auto red = [&] { return Count(Color::FromHex(0xF2644F), {-1, 0}, {60, 30}); };
        EXPECT_EQ(red(), 0);
        game->tester.Tap(game->PointOf(Hex{-1, 0}));
        ASSERT_TRUE(Get<ConnectionsService>().AllConnections().empty());
        EXPECT_GT(red(), 1000) << size;
        EXPECT_EQ(sounds.played.back(), "line_remove");
        Play(0.5f);
        EXPECT_EQ(red(), 0);
    }
}

TEST_F(MapViewTest, ALineClearsTheGroveItCrossesUntilItIsBroken) {
    const Hex forest{-2, 0}, city{2, 0};
    for (auto& tile : map.tiles) tile.open = tile.sector == 1;
    Place("Forest", forest);
    Place("City", city);
    Start();
    auto plants = [&](float distanceToLine) {
        std::vector<Vec2> feet;
        for (auto& tile : Get<Map>().Tiles())
            for (auto& plant : Get<Scenery>().On(tile).plants) {
                const Vec3 place = hexLayout.HexToPixel3(tile.hex) + plant.sprite.place;
                const Vec2 foot{place.x, place.z};
                const float toLine = DistanceToLine(foot, hexLayout.HexToPixel(forest), hexLayout.HexToPixel(city));
                if (plant.isThere && toLine < distanceToLine) feet.push_back(foot);
            }
        return feet;
    };
    constexpr float onLine = 0.4f, everywhere = 100;
    const auto before = plants(everywhere);
    ASSERT_FALSE(plants(onLine).empty());
    // While the finger is still drawing the line, it lies over the plants.
    auto& finger = Get<Input>();
    finger.Press(1, PointOf(forest));
    finger.Move(1, PointOf(city));
    Play(0.1f);
    const int pulled = Count(white, {0, 0}, {150, 20});
    finger.Release(1);
    Play(0.1f);
    ASSERT_EQ(Get<ConnectionsService>().AllConnections().size(), 1);
    EXPECT_GE(pulled, Count(white, {0, 0}, {150, 20}));
    EXPECT_TRUE(plants(onLine).empty());
    EXPECT_GT(plants(everywhere).size(), before.size() / 2);
    game->tester.Tap(game->PointOf(Hex{-1, 0}));
    EXPECT_EQ(plants(everywhere), before);
}

TEST_F(MapViewTest, AReadyCityKeepsItsGlowWhileALineIsDrawnThatCannotReachIt) {
    const Hex forest{-2, 0}, city{2, 0};
    Place("Forest", forest);
    Place("Mountains", {0, 0});
    Place("City", city);
    Start();
    At(city).FindByResource("planks")->Add(100);
    Get<Input>().Press(1, PointOf(forest));
    Play(0.2f);
    EXPECT_GT(Count(gold, city, {120, 90}), 1000);
}

TEST_F(MapViewTest, TheEffectOfAnUpgradeWaitsForTheAd) {
    const Hex forest{0, 0};
    Place("Forest", forest);
    Start();
    ads.IsInterstitialEnable = true;
    ASSERT_EQ(Get<UpgradeBuildingCommand>().TryUpgradeBuilding(At(forest)), Refusal::None);
    auto stars = [&] {
        Play(0.05f);  // later the stars turn orange, each in its own time
        return Look().Count(gold, PointOf(forest) + Vec2{0, 30}, {90, 60});
    };
    const int underTheAd = stars();
    Play(3);
    EXPECT_EQ(stars(), underTheAd);
    ads.OnInterstitialClose.Raise();
    EXPECT_GT(stars(), underTheAd + 500);
}

}  // namespace
}  // namespace mapwright
