#include <gtest/gtest.h>

#include "Witnesses.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/flow/Container.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/session/PlayerPrefsService.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/SaveService.h"
#include "world/connections/IMapInputHandler.h"
#include "world/connections/MapConnectionInput.h"
#include "world/connections/MapInputHandlers.h"
#include "world/connections/SignsAndPrices.h"
#include "world/connections/SmallMap.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/OpenHexCommand.h"

using namespace mapwright;

namespace {

struct NoInterface final : Input::Receiver {
    void FingerDown(Finger&) override {}
    void FingerMoved(Finger&) override {}
    void FingerUp(const Finger&) override {}
    bool Scroll(Vec2, float) override { return false; }
};

struct TenCoins final : ITilePriceCalculationService {
    PriceAward CalculateNextTilePrice(const HexTile&) override { return {Constants::UserResource::COIN, 10}; }
    PriceAward CalculateCloseTilePrice(int, int) override { return {Constants::UserResource::COIN, 10}; }
};

struct LyingThings final : IMapPickups {
    std::vector<Hex> hexes;
    PickupKind Kind() const override { return {MapInputPlace::Coin, TakenBy::Touch}; }
    bool Contains(Hex hex) const override { return std::ranges::count(hexes, hex) > 0; }
    void Take(Hex hex) override { std::erase(hexes, hex); }
};

// The whole way of a touch, from the glass to the map.
class MapInputTest : public testing::Test, protected SmallMap {
protected:
    explicit MapInputTest(const MapRules& mapRules = MainMapRules()) : rules(mapRules) {
        camera.SetNearFarOrthographicSize({5, 15});
        camera.MoveCameraToHex(Hex{});
        sectors.Initialize(1);
        [&](auto&... each) { (services.Give(each), ...); }(input, userInput, camera, connectionInput, connections, map,
                                                           buildings, openHex, signals, player, haptics);
        services.Keep(rules);
        services.Give(things).As<IMapPickups>();
        BindMapInputHandlers(services);
        services.Get<MapInputHandlers>();
    }

    Vec2 ScreenPoint(Hex hex) { return camera.MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex)).point; }
    Vec2 PriceOf(Hex land) { return userInput.PointOnLabel(land, {0, PriceHeight(map.At(land))}); }
    void Step(int count = 1) {
        for (int i = 0; i < count; ++i) {
            input.Step(1 / 60.f, interface);
            connectionInput.Tick();
            Play(1 / 60.f);
            camera.Tick();
        }
    }
    void Tap(Vec2 point) {
        input.Press(1, point);
        Step();
        input.Release(1);
        Step();
    }
    void Drag(Vec2 from, Vec2 to) {
        input.Press(1, from);
        Step();
        for (int i = 1; i <= 10; ++i) {
            input.Move(1, Lerp(from, to, static_cast<float>(i) / 10));
            Step();
        }
    }
    void Lift() {
        input.Release(1);
        Step();
    }

    // The neighbour just below the signs of this hex.
    Hex Below(Hex hex) {
        const Vec2 point = ScreenPoint(hex) + Vec2{10, -105};
        return hexLayout.PixelToHex(camera.MainCamera().ScreenToGround(point)).HexRound();
    }

    const MapRules& rules;
    LyingThings things;
    TemporaryFolder folder;
    Files files{folder.Path()};
    Preferences preferences{files};
    PlayerPrefsService player{preferences};
    Haptics haptics;
    DatabaseService database{folder.Path()};
    SaveService saves{database};
    WalletService wallet{saves, signals};
    TenCoins prices;
    PlayedSounds sounds;
    NoInterface interface;
    Input input;
    SectorsSettings sectorsSettings;
    MapSectors sectors{map, rules, sectorsSettings};
    DragCamera camera{map, sectors, input};
    MapUserInput userInput{camera};
    MapConnectionInput connectionInput{{connections, map, buildings, rules, camera, userInput, sounds}};
    OpenHexCommand openHex{map, rules, prices, wallet, signals};
    Container services;
};

class EventMapInputTest : public MapInputTest {
protected:
    EventMapInputTest() : MapInputTest(EventMapRules()) {
        for (auto& tile : map.Tiles()) map.SetOwner(tile.hex, CtConstants::Global::PLAYER_ID);
    }
};

}  // namespace

TEST_F(MapInputTest, ARestoredLineStaysUnderACampButNotUnderMountains) {
    connections.Create(Build("forest", {-2, 0}), Build("city", {2, 0}));
    Build("quest", {0, 0});
    connectionInput.CheckConnections();
    EXPECT_EQ(connections.AllConnections().size(), 1u);
    Build("mountains", {1, 0});
    connectionInput.CheckConnections();
    EXPECT_TRUE(connections.AllConnections().empty());
}

TEST_F(MapInputTest, ATapOpensAHexAndASwipeMovesTheCamera) {
    map.SetOpen({1, 0}, false);
    sectors.InitializeTilesAllowOpenState();
    int refused = 0;
    auto connection = signals.Get<ClickHexWithoutPurchaseSignal>().Connect([&] { ++refused; });
    Tap(ScreenPoint({1, 0}));
    EXPECT_FALSE(map.At({1, 0}).open);
    EXPECT_EQ(refused, 1);

    wallet.Accrue(PriceAward{Constants::UserResource::COIN, 25}, "test");
    auto before = camera.MainCamera().position;
    auto start = ScreenPoint({1, 0});
    Drag(start, start + Vec2{-100, 0});
    // What was under the finger still is.
    EXPECT_LT((ScreenPoint({1, 0}) - start - Vec2{-100, 0}).Length(), 1);
    Lift();
    EXPECT_GT(camera.MainCamera().position.x, before.x);
    EXPECT_FALSE(map.At({1, 0}).open);

    Tap(ScreenPoint({1, 0}));
    EXPECT_FALSE(map.At({1, 0}).open) << "this finger only stops the map";
    Step(2);
    Tap(ScreenPoint({1, 0}));
    EXPECT_TRUE(map.At({1, 0}).open);
    EXPECT_EQ(wallet.Coin().Count(), 15);
}

TEST_F(MapInputTest, ALongerPhoneShowsAsMuchOfTheMapAcross) {
    camera.MoveCameraToHex(Hex(1, 1));
    const auto width = [this] {
        const auto& view = camera.MainCamera();
        return view.ScreenToGround({view.screen.x, 0}).x - view.ScreenToGround({0, 0}).x;
    };
    camera.SetScreen({1080, 1920});
    const float usual = width(), farthest = camera.CameraSizeSettings().max;
    camera.SetScreen({1080, 2400});
    EXPECT_FLOAT_EQ(width(), usual);
    EXPECT_LT((ScreenPoint({1, 1}) - Vec2{540, 1200}).Length(), 1) << "it looks elsewhere";
    camera.SetScreen({1080, 1920});
    EXPECT_FLOAT_EQ(width(), usual);
    EXPECT_FLOAT_EQ(camera.CameraSizeSettings().max, farthest);
}

TEST_F(MapInputTest, AFingerDrawsALineToABuildingThatTakesTheGoods) {
    auto &forest = Build("forest", {0, 0}), &sawmill = Build("sawmill", {2, 0}), &second = Build("forest", {0, 2});
    Drag(ScreenPoint(forest.hex), ScreenPoint({1, 0}));
    ASSERT_TRUE(connectionInput.GetPreview());
    EXPECT_FALSE(connectionInput.GetPreview()->isBlocked);
    EXPECT_EQ(connectionInput.ConnectableBuildings(), std::vector<const Building*>{&sawmill});
    Lift();
    EXPECT_TRUE(connections.AllConnections().empty());
    EXPECT_FALSE(connectionInput.GetPreview());

    auto camera = this->camera.MainCamera().position;
    Drag(ScreenPoint(forest.hex), ScreenPoint(second.hex));
    Lift();
    EXPECT_TRUE(connections.AllConnections().empty());
    Drag(ScreenPoint(forest.hex), ScreenPoint(sawmill.hex));
    Lift();
    EXPECT_TRUE(connections.HasConnection(forest, sawmill));
    EXPECT_EQ(sounds.played, (std::vector<std::string>{"refused", "line_select"}));
    EXPECT_EQ(this->camera.MainCamera().position, camera);
}

TEST_F(MapInputTest, AFingerDrawsALineAlsoWithinASingleFrame) {
    auto &forest = Build("forest", {0, 0}), &sawmill = Build("sawmill", {2, 0});
    input.Press(1, ScreenPoint(forest.hex));
    Step();
    input.Move(1, ScreenPoint(sawmill.hex));
    Lift();
    EXPECT_TRUE(connections.HasConnection(forest, sawmill));
}

TEST_F(MapInputTest, ReachedLimitsAndWhatStandsBetweenRefuseALine) {
    auto &forest = Build("forest", {0, 0}), &sawmill = Build("sawmill", {3, 0}),
         &warehouse = Build("warehouse", {0, 2});
    forest.connectable.maxOutTransfersCount = 1;
    map.SetOpen({1, 0}, false);
    auto tryToDraw = [&](Building& target) {
        Drag(ScreenPoint(forest.hex), ScreenPoint(target.hex));
        bool isBlocked = connectionInput.GetPreview()->isBlocked;
        Lift();
        return !isBlocked && connections.HasConnection(forest, target);
    };
    EXPECT_FALSE(tryToDraw(sawmill));
    ASSERT_TRUE(connectionInput.LastRefusedLine());
    EXPECT_EQ(connectionInput.LastRefusedLine()->blocker, Hex(1, 0)) << "the map shows why";
    EXPECT_TRUE(tryToDraw(warehouse));
    EXPECT_FALSE(connectionInput.LastRefusedLine());
    input.Press(1, ScreenPoint(forest.hex));
    Step();
    EXPECT_FALSE(connectionInput.GetPreview()) << "a finger that rests asks for no line";
    Lift();
    map.SetOpen({1, 0}, true);
    EXPECT_FALSE(tryToDraw(sawmill));
    forest.connectable.maxOutTransfersCount = 2;
    EXPECT_TRUE(tryToDraw(sawmill));
}

TEST_F(MapInputTest, OnlyWhoDrawsALineIsToldThatItCantBeMade) {
    auto& forest = Build("forest", {0, 0});
    const Vec2 justBelow = ScreenPoint(forest.hex) + Vec2{10, -105};
    map.SetOpen(hexLayout.PixelToHex(camera.MainCamera().ScreenToGround(justBelow)).HexRound(), false);
    const auto isRefused = [&] { return !std::exchange(sounds.played, {}).empty(); };
    Tap(justBelow);
    EXPECT_FALSE(isRefused()) << "it opens the building";
    input.Press(1, justBelow);
    Step(60);
    EXPECT_FALSE(connectionInput.GetPreview()) << "nor does a finger that rests";
    Lift();
    EXPECT_FALSE(isRefused());
    Drag(ScreenPoint(forest.hex), justBelow);
    input.Press(2, justBelow + Vec2{300, 0});
    Step();
    EXPECT_FALSE(isRefused()) << "two fingers zoom";
    input.Release(2);
    Lift();
    Drag(ScreenPoint(forest.hex), justBelow);
    input.Cancel(1);
    Step();
    EXPECT_FALSE(isRefused()) << "the device took the finger";
    EXPECT_FALSE(connectionInput.LastRefusedLine());
    Drag(ScreenPoint(forest.hex), justBelow);
    Lift();
    EXPECT_TRUE(isRefused());
}

TEST_F(MapInputTest, LinesBreakByATapOrByALongPressAsThePlayerLikes) {
    auto &forest = Build("forest", {-1, 0}), &sawmill = Build("sawmill", {2, 0});
    auto middle = [&] { return (ScreenPoint({0, 0}) + ScreenPoint({1, 0})) / 2 + Vec2{0, 20}; };
    connections.Create(forest, sawmill);
    Drag(middle(), middle() + Vec2{0, 200});
    Lift();
    EXPECT_EQ(connections.AllConnections().size(), 1u);
    Step(120);  // the camera comes to rest
    Tap(middle());
    EXPECT_TRUE(connections.AllConnections().empty());

    player.IsLongTapBreakConnectionEnabled = true;
    connections.Create(forest, sawmill);
    Tap(middle());
    EXPECT_EQ(connections.AllConnections().size(), 1u);
    input.Press(1, middle());
    Step(30);
    EXPECT_TRUE(connections.AllConnections().empty());
    Lift();

    connections.Create(forest, sawmill);
    userInput.SetAllowedInput(Hex{1, 0}, Hex{1, 0});
    Tap(ScreenPoint({1, 0}));
    EXPECT_TRUE(connections.AllConnections().empty()) << "a lesson's hand shows a tap";
}

TEST_F(MapInputTest, ATapBesideACoinTakesItAndCostsNoLine) {
    connections.Create(Build("forest", {-1, 0}), Build("sawmill", {2, 0}));
    camera.SetCameraSize(15);
    Step();
    const Hex coin{0, -1};
    const Vec2 beside = Lerp(ScreenPoint(coin), ScreenPoint({0, 0}), 0.6f);
    things.hexes = {coin};
    Tap(beside);
    EXPECT_TRUE(things.hexes.empty());
    EXPECT_EQ(connections.AllConnections().size(), 1u);
    Tap(beside);
    EXPECT_TRUE(connections.AllConnections().empty()) << "nothing else lies there";
}

TEST_F(MapInputTest, ATapOnTheMiddleOfALineBreaksItAlsoBesideACoin) {
    connections.Create(Build("forest", {-2, 0}), Build("sawmill", {2, 0}));
    camera.SetCameraSize(15);
    Step();
    things.hexes = {{0, 1}};
    Tap(Lerp(ScreenPoint({0, 1}), ScreenPoint({0, 0}), 0.75f));
    EXPECT_FALSE(things.hexes.empty());
    EXPECT_TRUE(connections.AllConnections().empty());
}

TEST_F(MapInputTest, AFingerThatLandsBesideACoinDragsTheMapFromTheStart) {
    things.hexes = {{1, 0}};
    const Vec2 before = ScreenPoint({1, 0}), beside = Lerp(before, ScreenPoint({0, 0}), 0.55f), way{-100, 0};
    Drag(beside, beside + way);
    EXPECT_LT((ScreenPoint({1, 0}) - before - way).Length(), 1);
    Lift();
    EXPECT_FALSE(things.hexes.empty());
}

TEST_F(MapInputTest, AMapThatIsDraggedAwayAndBackLosesNoLine) {
    player.IsLongTapBreakConnectionEnabled = true;
    const auto& city = Build("city", {0, 0});
    auto &forest = Build("forest", {-2, -1}), &sawmill = Build("sawmill", {3, -1});
    const auto keepsLine = [&](Vec2 from) {
        if (!connections.HasConnection(forest, sawmill)) connections.Create(forest, sawmill);
        const Vec2 away = from + Vec2{-100, 0};
        Drag(from, away);
        for (float part : {0.2f, 0.4f, 0.6f, 0.8f, 1.f}) {
            input.Move(1, Lerp(away, from, part));
            Step();
        }
        Step(30);
        Lift();
        return connections.HasConnection(forest, sawmill);
    };
    EXPECT_TRUE(keepsLine(ScreenPoint(city.hex) + Vec2{10, -105})) << "from below a building";
    things.hexes = {{1, -2}};
    camera.SetCameraSize(15);
    Step();
    EXPECT_TRUE(keepsLine(Lerp(ScreenPoint({1, -2}), ScreenPoint({1, -1}), 0.6f))) << "from beside a coin";
}

TEST_F(MapInputTest, ASlowTapBesideACoinTakesItUnlessItHoldsALine) {
    player.IsLongTapBreakConnectionEnabled = true;
    camera.SetCameraSize(15);
    Step();
    const Hex coin{0, -1};
    const auto tapSlowly = [&] {
        things.hexes = {coin};
        input.Press(1, Lerp(ScreenPoint(coin), ScreenPoint({0, 0}), 0.6f));
        Step(28);
        Lift();
        return things.hexes.empty();
    };
    EXPECT_TRUE(tapSlowly());
    connections.Create(Build("forest", {-1, 0}), Build("sawmill", {2, 0}));
    EXPECT_FALSE(tapSlowly());
    EXPECT_TRUE(connections.AllConnections().empty());
}

TEST_F(MapInputTest, ATapBetweenTwoBuildingsDrawsNoLine) {
    const auto &forest = Build("forest", {0, 0}), &sawmill = Build("sawmill", {1, -2});
    camera.SetCameraSize(15);
    Step();
    Tap(Lerp(ScreenPoint(forest.hex), ScreenPoint(sawmill.hex), 0.5f));
    EXPECT_TRUE(connections.AllConnections().empty());
}

TEST_F(MapInputTest, ALongLineBreaksOnlyUnderTheFinger) {
    auto &forest = Build("forest", {-4, 0}), &sawmill = Build("sawmill", {5, 0});
    const Vec2 middle = (ScreenPoint({0, 0}) + ScreenPoint({1, 0})) / 2;
    connections.Create(forest, sawmill);
    Tap(middle + Vec2{0, 78});  // the line hangs above the ground
    EXPECT_EQ(connections.AllConnections().size(), 1u);
    Tap(middle + Vec2{0, 40});
    EXPECT_TRUE(connections.AllConnections().empty());
}

TEST_F(MapInputTest, OfTwoLinesTheNearerOneBreaks) {
    auto &forest = Build("forest", {-4, 0}), &sawmill = Build("sawmill", {5, 0});
    auto &second = Build("forest", {-1, 3}), &warehouse = Build("warehouse", {2, -3});
    connections.Create(forest, sawmill);
    connections.Create(second, warehouse);
    Tap(Lerp(ScreenPoint({0, 0}), ScreenPoint({1, 0}), 0.5f) + Vec2{30, 60});
    EXPECT_TRUE(connections.HasConnection(forest, sawmill)) << "a long one makes less of a detour";
    EXPECT_FALSE(connections.HasConnection(second, warehouse));
}

TEST_F(MapInputTest, OfTwoLinesThatAreAboutAsNearTheOneTappedInItsMiddleBreaks) {
    auto &forest = Build("forest", {-4, 0}), &sawmill = Build("sawmill", {5, 0});
    auto &second = Build("forest", {2, 2}), &warehouse = Build("warehouse", {4, -2});
    const Vec2 crossing = ScreenPoint({3, 0});
    connections.Create(forest, sawmill);
    connections.Create(second, warehouse);
    Tap(crossing + Vec2{15, 5});
    EXPECT_TRUE(connections.HasConnection(forest, sawmill)) << "though it is nearer by ten points";
    EXPECT_FALSE(connections.HasConnection(second, warehouse));

    connections.Create(second, warehouse);
    Tap(crossing + Vec2{35, 5});
    EXPECT_FALSE(connections.HasConnection(forest, sawmill)) << "the finger is clearly on this one";
    EXPECT_TRUE(connections.HasConnection(second, warehouse));
}

TEST_F(MapInputTest, ATapBesideABuildingIsMeantForIt) {
    auto &city = Build("city", {0, 0}), &forest = Build("forest", {-2, -1}), &sawmill = Build("sawmill", {3, -1});
    const Building* tapped = nullptr;
    auto connection = signals.Get<ClickOnBuildingSignal>().Connect(
        [&](const ClickOnBuildingSignal& signal) { tapped = &signal.building; });
    const auto tappedAt = [&](Vec2 point) {
        tapped = nullptr;
        Tap(point);
        return tapped;
    };
    const Vec2 middle = ScreenPoint(city.hex), underItsSigns = middle + Vec2{10, -105};
    EXPECT_EQ(tappedAt(underItsSigns), &city);
    EXPECT_EQ(tappedAt(middle + Vec2{125, 0}), &city);
    EXPECT_EQ(tappedAt(middle + Vec2{145, 0}), nullptr);

    connections.Create(forest, sawmill);
    EXPECT_EQ(tappedAt(underItsSigns), &city);
    EXPECT_EQ(connections.AllConnections().size(), 1u) << "the line under its signs is in no danger";
    player.IsLongTapBreakConnectionEnabled = true;
    EXPECT_EQ(tappedAt(underItsSigns), &city);
    input.Press(1, underItsSigns);
    Step(30);
    EXPECT_TRUE(connections.AllConnections().empty()) << "who holds a line there means it";
    Lift();
    player.IsLongTapBreakConnectionEnabled = false;
    connections.Create(forest, sawmill);

    userInput.SetAllowedInput({}, Hex{0, -1});
    EXPECT_EQ(tappedAt(underItsSigns), nullptr) << "a lesson wants what lies under the finger";
    userInput.SetAllowedInput({}, {});

    const auto before = camera.MainCamera().position;
    Drag(underItsSigns, underItsSigns + Vec2{-200, 0});
    EXPECT_FALSE(connectionInput.IsBuildingNewWay());
    EXPECT_GT(camera.MainCamera().position.x, before.x);
    Lift();
}

// These goods hang over the lower edge of the factory's hex, near the lines below it.
TEST_F(MapInputTest, ATapOnWhatAFactoryHasOfItsGoodsOpensItAndCostsNoLine) {
    auto &sawmill = Build("sawmill", {0, 0}), &forest = Build("forest", {-1, -1}),
         &warehouse = Build("warehouse", {3, -1});
    connections.Create(forest, warehouse);
    int opened = 0;
    auto connection = signals.Get<ClickOnBuildingSignal>().Connect(
        [&](const ClickOnBuildingSignal& signal) { opened += &signal.building == &sawmill; });
    const Vec2 goods = userInput.PointOnLabel(sawmill.hex, {0, goodsFoot});
    for (float x : {-25.f, 0.f, 25.f})
        for (float tooLow : {0.f, 20.f, 45.f}) Tap(goods + Vec2{x, -tooLow});
    EXPECT_EQ(opened, 9);
    EXPECT_TRUE(connections.HasConnection(forest, warehouse));
}

TEST_F(MapInputTest, NeitherASignThatHangsOverLandNorAPopupThatHidesItsPriceSellsIt) {
    auto& city = Build("city", {0, 0});
    const Vec2 underItsSigns = ScreenPoint(city.hex) + Vec2{10, -105};
    const Hex land = Below(city.hex);
    map.SetOpen(land, false);
    sectors.InitializeTilesAllowOpenState();
    wallet.Accrue(PriceAward{Constants::UserResource::COIN, 25}, "test");
    int opened = 0;
    auto connection = signals.Get<ClickOnBuildingSignal>().Connect([&] { ++opened; });
    Tap(underItsSigns);
    EXPECT_EQ(opened, 1);
    EXPECT_FALSE(map.At(land).open);

    const Vec2 price = PriceOf(land);
    const auto tapBesidePopup = [&](Rect place) {
        userInput.closedPopup = &city;
        userInput.closedPopupPlace = place;
        Tap(price + Vec2{0, -30});
        return map.At(land).open;
    };
    EXPECT_FALSE(tapBesidePopup({price.x - 100, price.y - 10, 200, 300}));
    EXPECT_TRUE(tapBesidePopup({price.x - 100, price.y + 40, 200, 300})) << "a price in sight sells with one tap";
    EXPECT_EQ(opened, 1);
}

// The price makes room for the building there, so the city's signs are nearer to the finger than the price.
TEST_F(MapInputTest, ATapOnTheMiddleOfBuiltLandBuysIt) {
    auto& city = Build("city", {0, 0});
    const Hex land = Below(city.hex);
    Build("forest", land);
    map.SetOpen(land, false);
    sectors.InitializeTilesAllowOpenState();
    wallet.Accrue(PriceAward{Constants::UserResource::COIN, 25}, "test");
    Tap(ScreenPoint(land));
    EXPECT_TRUE(map.At(land).open);
}

TEST_F(MapInputTest, FromAfarATapOnAPriceOrOnItsLandsMiddleBuysThat) {
    auto& city = Build("city", {0, 0});
    const Hex land = Below(city.hex);
    wallet.Accrue(PriceAward{Constants::UserResource::COIN, 1000}, "test");
    camera.SetCameraSize(15);
    Step();
    for (Vec2 point : {ScreenPoint(land), PriceOf(land), PriceOf(land) + Vec2{0, 14}, PriceOf(land) - Vec2{0, 14}}) {
        map.SetOpen(land, false);
        sectors.InitializeTilesAllowOpenState();
        Tap(point);
        EXPECT_TRUE(map.At(land).open) << point.y - ScreenPoint(land).y;
    }
}

TEST_F(MapInputTest, AFingerOnWhatLiesOnAHexBuysNoLandBesideIt) {
    const Hex here{0, 0};
    things.hexes = {here};
    for (Hex hex : here.Neighbours()) map.SetOpen(hex, false);
    sectors.InitializeTilesAllowOpenState();
    wallet.Accrue(PriceAward{Constants::UserResource::COIN, 1000}, "test");
    camera.SetCameraSize(15);
    Step();
    Tap(ScreenPoint(here) + Vec2{40, 20});
    EXPECT_TRUE(things.hexes.empty());
    EXPECT_EQ(wallet.Coin().Count(), 1000);

    const Hex above = std::ranges::max(here.Neighbours(), {}, [&](Hex hex) { return ScreenPoint(hex).y; });
    for (Hex hex : here.Neighbours()) map.SetOpen(hex, hex != above);
    map.SetOpen(here, false);
    sectors.InitializeTilesAllowOpenState();
    things.hexes = {here};
    Tap({Lerp(ScreenPoint(here).x, PriceOf(above).x, 0.4f), ScreenPoint(here).y + 36});
    EXPECT_TRUE(map.At(above).open) << "on land that is for sale it changes nothing";
    EXPECT_FALSE(map.At(here).open);
}

// On this map, a finger on land that is too dear is refused as it lands, and is then free for something else.
TEST_F(EventMapInputTest, APriceThatIsTooDearCostsNoLineBelowIt) {
    auto &forest = Build("forest", {-2, 0}), &warehouse = Build("warehouse", {2, 0});
    connections.Create(forest, warehouse);
    const Hex land{0, 1};
    map.SetOwner(land, "");
    map.SetOpen(land, false);
    sectors.InitializeTilesAllowOpenState();
    int refused = 0;
    auto connection = signals.Get<ClickHexWithoutPurchaseSignal>().Connect([&] { ++refused; });
    for (float size : {9.f, 15.f}) {
        camera.SetCameraSize(size);
        Step();
        for (float y : {10.f, 0.f, -10.f, -20.f, -30.f}) Tap(PriceOf(land) + Vec2{0, y});
    }
    EXPECT_GT(refused, 5);
    EXPECT_TRUE(connections.HasConnection(forest, warehouse));
}

TEST_F(MapInputTest, AFingerOnADrawnSignNeverBuysTheLandAroundIt) {
    const Hex city{0, 0};
    Build("city", city);
    Build("forest", {1, 0});  // its price hangs as low as the city's signs
    for (Hex hex : city.Neighbours()) map.SetOpen(hex, false);
    sectors.InitializeTilesAllowOpenState();
    wallet.Accrue(PriceAward{Constants::UserResource::COIN, 1000}, "test");
    for (float size : {5.f, 10.f, 15.f}) {
        camera.SetCameraSize(size);
        Step();
        for (float x : {-70.f, 0.f, 80.f})
            for (float y : {-20.f, 0.f, 20.f}) Tap(userInput.PointOnLabel(city, {x, labelFoot + y}));
        EXPECT_EQ(wallet.Coin().Count(), 1000) << size;
    }
}

TEST_F(MapInputTest, AFingerThatLandsBelowAPriceBuysItUnlessABuildingStandsThere) {
    const Hex land{0, 1};
    camera.SetCameraSize(12);
    Step();
    const Vec2 tooLow = PriceOf(land) - Vec2{10, 55};
    const Hex below = hexLayout.PixelToHex(camera.MainCamera().ScreenToGround(tooLow)).HexRound();
    ASSERT_NE(below, land);
    map.SetOpen(land, false);
    sectors.InitializeTilesAllowOpenState();
    wallet.Accrue(PriceAward{Constants::UserResource::COIN, 25}, "test");
    const auto isSoldTo = [&](Vec2 finger) {
        Tap(finger);
        const bool isSold = map.At(land).open;
        map.SetOpen(land, false);
        sectors.InitializeTilesAllowOpenState();
        return isSold;
    };
    EXPECT_FALSE(isSoldTo(tooLow - Vec2{0, 40})) << "too far away";
    userInput.SetAllowedInput({}, below);
    EXPECT_FALSE(isSoldTo(tooLow)) << "a lesson wants what lies under the finger";
    userInput.SetAllowedInput({}, {});
    EXPECT_TRUE(isSoldTo(tooLow));
    Build("city", below);
    EXPECT_FALSE(isSoldTo(tooLow));
}

TEST_F(MapInputTest, AFingerThatRollsAsItIsPutDownStillTaps) {
    auto &forest = Build("forest", {0, 0}), &sawmill = Build("sawmill", {1, 0}), &city = Build("city", {-1, 2}),
         &warehouse = Build("warehouse", {-3, 0});
    std::vector<const Building*> tapped;
    auto connection = signals.Get<ClickOnBuildingSignal>().Connect(
        [&](const ClickOnBuildingSignal& signal) { tapped.push_back(&signal.building); });
    const auto roll = [&](Vec2 from, Vec2 way) {
        input.Press(1, from);
        Step();
        input.Move(1, from + way);
        Step(2);
        Lift();
    };
    roll(ScreenPoint(city.hex) + Vec2{80, 0}, {25, 0});
    roll(ScreenPoint(forest.hex) + Vec2{80, 0}, {25, 0});
    EXPECT_EQ(tapped, (std::vector<const Building*>{&city, &forest}));
    EXPECT_TRUE(connections.AllConnections().empty()) << "no line was drawn to " << sawmill.data->title;
    connections.Create(forest, warehouse);
    roll(Lerp(ScreenPoint(forest.hex), ScreenPoint(warehouse.hex), 0.5f), {0, 25});
    EXPECT_TRUE(connections.AllConnections().empty());
}

TEST_F(MapInputTest, ALineFindsTheBuildingThatShinesBesideTheFinger) {
    auto &forest = Build("forest", {0, 0}), &sawmill = Build("sawmill", {2, 0}), &second = Build("forest", {0, 2});
    const auto isDrawn = [&](const Building& target, Vec2 beside) {
        Drag(ScreenPoint(forest.hex), ScreenPoint(target.hex) + beside);
        Lift();
        return !connections.AllConnections().empty();
    };
    EXPECT_FALSE(isDrawn(second, {-120, 0})) << "it has no use for the goods";
    EXPECT_FALSE(isDrawn(sawmill, {145, 0}));
    userInput.SetAllowedInput(Hex{1, 0}, forest.hex);
    EXPECT_FALSE(isDrawn(sawmill, {120, 0})) << "a lesson wants another one";
    userInput.SetAllowedInput(sawmill.hex, forest.hex);
    EXPECT_TRUE(isDrawn(sawmill, {120, 0}));
}

TEST_F(MapInputTest, TwoFingersZoomAndEndWhatOneFingerBegan) {
    auto& forest = Build("forest", {0, 0});
    float size = camera.OrthographicSize();
    input.Press(1, ScreenPoint(forest.hex));
    Step();
    EXPECT_TRUE(connectionInput.IsBuildingNewWay());
    input.Press(2, ScreenPoint(forest.hex) + Vec2{300, 0});
    Step();
    EXPECT_FALSE(connectionInput.IsBuildingNewWay());
    input.Move(2, ScreenPoint(forest.hex) + Vec2{400, 0});
    Step();
    EXPECT_NEAR(camera.OrthographicSize(), size * 0.75f, 0.01f);
    input.Release(2);
    Step();
    Lift();
}

TEST_F(MapInputTest, AGuideAllowsOneHex) {
    auto &forest = Build("forest", {0, 0}), &warehouse = Build("warehouse", {2, 0}),
         &other = Build("warehouse", {0, 2});
    std::vector<Building*> tapped;
    auto connection = signals.Get<ClickOnBuildingSignal>().Connect(
        [&](const ClickOnBuildingSignal& signal) { tapped.push_back(&signal.building); });
    userInput.SetAllowedInput(warehouse.hex, forest.hex);
    Tap(ScreenPoint(other.hex));
    Tap(ScreenPoint(forest.hex));
    EXPECT_TRUE(tapped.empty());
    Drag(ScreenPoint(forest.hex), ScreenPoint(other.hex));
    Lift();
    EXPECT_TRUE(connections.AllConnections().empty());
    Drag(ScreenPoint(forest.hex), ScreenPoint(warehouse.hex));
    Lift();
    EXPECT_TRUE(connections.HasConnection(forest, warehouse));
    userInput.SetAllowedInput({}, {});
    Tap(ScreenPoint(other.hex));
    EXPECT_EQ(tapped, std::vector<Building*>{&other});
}
