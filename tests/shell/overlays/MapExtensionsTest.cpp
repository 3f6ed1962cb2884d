// Tries everything that a feature can bind to join the map, on the first level of the real game.
#include <gmock/gmock.h>

#include "RealGame.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Visuals.h"
#include "shell/overlays/BuildingLabels.h"
#include "shell/overlays/IEdgeSignSource.h"
#include "shell/overlays/PopupsController.h"
#include "shell/overlays/WorldSpaceUI.h"
#include "shell/view/IMapLayer.h"
#include "world/connections/IMapInputHandler.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

constexpr Hex forest{4, 8}, meadow{5, 8}, city{6, 8}, forSale{7, 8};
constexpr Color red = Color::FromHex(0xFE0102), blue = Color::FromHex(0x0102FE), green = Color::FromHex(0x01FE02),
                pink = Color::FromHex(0xFE81FD);

struct MapExtensionsTest : testing::Test {
    void Start(Module extra) {
        game.emplace(std::move(extra));
        Run(5);  // the camera arrives
    }
    template <class Extension, class... Contracts>
    Extension& StartWith() {
        Start([](Container& scene) { scene.Bind<Extension>().template As<Contracts...>(); });
        return game->Get<Extension>();
    }
    void Run(float seconds) { game->tester.Run(seconds); }
    void Tap(Hex hex) {
        game->tester.Tap(game->PointOf(hex));
        Run(0.4f);
    }
    bool CanSee(std::string_view name) { return game->tester.CanSee(name); }
    Building& BuildingAt(Hex hex) { return *game->Get<Buildings>().TryGetBuilding(hex); }

    std::span<const DrawVertex> Draw() {
        game->application.Draw();
        return std::as_const(game->application.painter).List().Vertices();
    }
    static auto Find(std::span<const DrawVertex> frame, Color color) {
        return std::ranges::find_if(frame, [wanted = PremultipliedColor(color, 1)](auto& vertex) {
            return std::memcmp(&vertex.color, &wanted, sizeof wanted) == 0;
        });
    }

    std::optional<RealGame> game;
};

struct Raiders : IMapLayer {
    explicit Raiders(Pictures& pictures) : disc(pictures.Load("Assets/Pictures/Effects/disc.svg", "test")) {}
    void AddTo(const MapFrame& frame) override {
        auto add = [&](WorldBatch::Layer depth, Vec2 offset, Color tint) {
            const auto place = At(hexLayout.HexToPixel(city) + offset, openRise);
            frame.batch.Add(depth, WorldSprite{.picture = disc, .place = place, .tint = tint});
        };
        add(MapDepth::Things, {0.5f, -0.6f}, blue);
        add(MapDepth::Things, {-0.5f, 0.2f}, red);
        add(MapDepth::Marks, {-0.3f, -0.9f}, green);
    }
    void ChangeSprite(const Building& building, WorldSprite& sprite) override {
        if (building.hex != city) return;
        sprite.tint = pink;
        if (hidesCity) sprite.picture = {};
    }
    Picture disc;
    bool hidesCity = false;
};

TEST_F(MapExtensionsTest, ALayerIsSortedInDepthWithTheBuildings) {
    auto& raiders = StartWith<Raiders, IMapLayer>();
    auto frame = Draw();
    EXPECT_LT(Find(frame, green), Find(frame, red)) << "the ground lies under all, however near it is";
    EXPECT_LT(Find(frame, red), Find(frame, pink)) << "behind the city";
    EXPECT_LT(Find(frame, pink), Find(frame, blue)) << "in front of it";
    EXPECT_NE(Find(frame, blue), frame.end());

    raiders.hidesCity = true;
    frame = Draw();
    EXPECT_EQ(Find(frame, pink), frame.end());
}

struct Cargo : ILabelSource, IBuildingLabelChanger {
    explicit Cargo(LabelPainter& labels) : labels(labels) {}
    void AddLabels(LabelFrame& frame) override {
        frame.At(place, [&] {
            frame.Show(kept, color, [&] {
                ++drawings;
                labels.DrawPill(frame.painter, {}, {120, 50}, color);
                labels.DrawText(frame.painter, "cargo", {-40, 0}, 32, {});
            });
        });
    }
    void ChangeLabel(const Building& building, std::optional<BuildingLabel>& label) override {
        if (building.hex == city && hidesCityLabel) label.reset();
    }
    LabelPainter& labels;
    Vec3 place = hexLayout.HexToPixel3(meadow);
    Color color = red;
    KeptLabel<Color> kept;
    int drawings = 0;
    bool hidesCityLabel = false;
};

TEST_F(MapExtensionsTest, ALabelFollowsItsThingAndIsDrawnAnewOnlyWhenItChanges) {
    auto& cargo = StartWith<Cargo, ILabelSource, IBuildingLabelChanger>();
    auto placeOf = [&](Color color) {
        auto frame = Draw();
        auto found = Find(frame, color);
        return found == frame.end() ? std::nullopt : std::optional(found->position);
    };
    for (int i = 0; i < 3; ++i) Draw();
    const Vec2 before = placeOf(red).value();
    cargo.drawings = 0;
    cargo.place = hexLayout.HexToPixel3(forSale);
    EXPECT_NEAR(placeOf(red).value().x - before.x, game->PointOf(forSale).x - game->PointOf(meadow).x, 1);
    EXPECT_EQ(cargo.drawings, 0);

    cargo.color = blue;
    EXPECT_TRUE(placeOf(blue));
    EXPECT_FALSE(placeOf(red));
    cargo.place.x += 100;
    EXPECT_FALSE(placeOf(blue));

    const auto withCityLabel = Draw().size();
    cargo.hidesCityLabel = true;
    EXPECT_LT(Draw().size(), withCityLabel);
}

TEST_F(MapExtensionsTest, ALabelWithAButtonIsTappedWhereItsThingIs) {
    Start({});
    Vec3 place = hexLayout.HexToPixel3(meadow);
    auto& holder = game->Get<WorldSpaceUI>().RegisterExternalUi([&] { return place; });
    auto& marker = game->application.layouts.Build("Overlays/BasePointer", holder);
    marker.name = "Marker";
    int taps = 0;
    auto tapped = marker.Get<Button>().Clicked.Connect([&] { ++taps; });
    place = hexLayout.HexToPixel3(city);
    Run(0.1f);
    Tap(city);
    EXPECT_EQ(taps, 1);
    EXPECT_FALSE(CanSee("BuildingPopup"));
    place.x += 100;
    Run(0.1f);
    EXPECT_FALSE(CanSee("Marker"));
    holder.Remove();
}

struct FireSigns : IEdgeSignSource {
    static constexpr PointerKind kind{
        .name = "FirePointer", .icon = "Assets/Pictures/Icons/repair.svg", .arrival = PointerArrival::OpenPopup};
    explicit FireSigns(Buildings& buildings) : burning(buildings.TryGetBuilding(forest)) {}
    void AddSigns(std::vector<EdgeSign>& signs) override { signs.push_back({&kind, burning->hex, burning}); }
    Building* burning;
};

TEST_F(MapExtensionsTest, ASignLeadsToABuildingOutOfSight) {
    StartWith<FireSigns, IEdgeSignSource>();
    EXPECT_FALSE(CanSee("FirePointer"));
    game->Get<DragCamera>().SetCameraSize(5);
    game->Get<DragCamera>().MoveCameraToHex(Hex(8, 8));
    Run(0.5f);
    game->tester.Tap("FirePointer");
    Run(1);
    EXPECT_FALSE(CanSee("FirePointer"));
    EXPECT_EQ(game->Get<BuildingPopup>().Shown(), &BuildingAt(forest));
}

// A section with a single button.
struct Section : IPopupSection {
    Section(std::string name, PopupPlace place, int order) : name(std::move(name)), place(place), order(order) {}
    PopupSectionLayout Layout() const override { return {"Styles/BlueButton", place, order}; }
    bool IsShownFor(const Building&) const override { return isShown; }
    void Show(Node& view, Building& building, Scope& shown) override {
        view.name = name;
        view.width.grow = 1;
        view.SetSize({0, view.Size().y});
        shown.Add(view.Get<Button>().Clicked.Connect([this, &building] { clickedFor.push_back(building.hex); }));
        showing = shown.Alive();
    }
    void Update(Node& view, const Building&) override {
        view.Find<Text>("Label").Set(fmt::format("{} {}", name, clickedFor.size()));
    }
    std::string name;
    PopupPlace place;
    int order;
    bool isShown = true;
    std::vector<Hex> clickedFor;
    std::shared_ptr<const bool> showing;
};

struct PopupExtensionsTest : MapExtensionsTest {
    PopupExtensionsTest() {
        repair.isShown = false;
        Start([this](Container& scene) {
            for (auto* section : {&repair, &ministry, &card, &advisor}) scene.Give<IPopupSection>(*section);
        });
    }
    ~PopupExtensionsTest() override { game.reset(); }
    Vec2 PointOf(std::string_view name) { return game->tester.Find(name).StagePoint(); }

    Section advisor{"Advisor", PopupPlace::Facts, 0}, card{"Card", PopupPlace::Shortcuts, 1},
        ministry{"Ministry", PopupPlace::Shortcuts, 2}, repair{"Repair", PopupPlace::Alone, 0};
};

TEST_F(PopupExtensionsTest, SectionsKeepTheirOrderWhicheverComesFirst) {
    card.isShown = false;
    Tap(forest);
    EXPECT_FALSE(CanSee("Card"));
    card.isShown = true;
    Run(0.1f);
    EXPECT_GT(PointOf("Production").y, PointOf("Advisor").y);
    EXPECT_GT(PointOf("Advisor").y, PointOf("Card").y);
    EXPECT_LT(PointOf("Card").x, PointOf("Ministry").x);
    EXPECT_GT(PointOf("Card").y, PointOf("UpgradeButton").y);
}

TEST_F(PopupExtensionsTest, HandlersEndWithTheirShowing) {
    Tap(forest);
    game->tester.Tap("Card");
    const auto forForest = card.showing;
    game->Get<PopupsController>().ShowPopupForBuilding(BuildingAt(city));
    EXPECT_FALSE(*forForest);
    Run(0.4f);
    game->tester.Tap("Card");
    EXPECT_THAT(card.clickedFor, ElementsAre(forest, city));
    EXPECT_EQ(game->tester.Find("Card/Label").Get<Text>().text, "Card 2");
    EXPECT_TRUE(*card.showing);
    game->tester.Tap({5, 300});
    EXPECT_FALSE(*card.showing);
}

TEST_F(PopupExtensionsTest, ASectionCanTakeTheWholePopupAndGiveItBack) {
    Tap(forest);
    for (bool isDamaged : {true, false}) {
        repair.isShown = isDamaged;
        Run(0.1f);
        EXPECT_EQ(CanSee("Repair"), isDamaged);
        for (auto* usual : {"BuildingPopup/Title", "UpgradeButton", "Card"})
            EXPECT_EQ(CanSee(usual), !isDamaged) << usual;
    }
}

TEST_F(PopupExtensionsTest, ABuildingWithoutAPopupHasOneWhileASectionShows) {
    game->Get<PopupsController>().ShowPopupForBuilding(BuildingAt({4, 9}));  // mountains
    EXPECT_TRUE(CanSee("Advisor"));
    advisor.isShown = card.isShown = ministry.isShown = false;
    Run(0.1f);
    EXPECT_FALSE(CanSee("BuildingPopup"));
}

struct Pickups : IMapPickups {
    Pickups(MapInputPlace place, TakenBy takenBy) : kind{place, takenBy} {}
    PickupKind Kind() const override { return kind; }
    bool Contains(Hex hex) const override { return std::ranges::count(hexes, hex) > 0; }
    void Take(Hex hex) override { std::erase(hexes, hex); }
    PickupKind kind;
    std::vector<Hex> hexes;
};

struct Shield : IMapInputHandler {
    MapInputPlace InputPlace() const override { return MapInputPlace::Building; }
    bool CanHandle(const Finger&) override { return isUp; }
    bool isUp = false;
};

struct InputExtensionsTest : MapExtensionsTest {
    void StartWhere(bool areCoinsTakenBeforeHexes) {
        Start([this, areCoinsTakenBeforeHexes](Container& scene) {
            scene.Give<IMapPickups>(coins);
            scene.Give<IMapPickups>(chests);
            scene.Give<IMapInputHandler>(shield);
            auto rules = MainMapRules();
            rules.areCoinsTakenBeforeHexes = areCoinsTakenBeforeHexes;
            scene.Keep(rules);
        });
    }
    ~InputExtensionsTest() override { game.reset(); }
    bool IsOpen(Hex hex) { return game->Get<Map>().At(hex).open; }

    Pickups coins{MapInputPlace::Coin, TakenBy::Touch}, chests{MapInputPlace::Chest, TakenBy::Tap};
    Shield shield;
};

TEST_F(InputExtensionsTest, ATapGoesToTheFirstWhoWantsIt) {
    StartWhere(false);
    coins.hexes = chests.hexes = {forSale, city};
    Tap(forSale);
    EXPECT_TRUE(IsOpen(forSale));
    EXPECT_TRUE(coins.Contains(forSale));

    shield.isUp = true;
    Tap(city);
    EXPECT_FALSE(coins.Contains(city));
    EXPECT_TRUE(chests.Contains(city));
    Tap(city);
    EXPECT_FALSE(chests.Contains(city));
    Tap(city);
    EXPECT_FALSE(CanSee("BuildingPopup"));
    shield.isUp = false;
    Tap(city);
    EXPECT_TRUE(CanSee("BuildingPopup"));
}

TEST_F(InputExtensionsTest, OnTheEventMapCoinsComeFirst) {
    StartWhere(true);
    coins.hexes = {forSale};
    Tap(forSale);
    EXPECT_FALSE(coins.Contains(forSale));
    EXPECT_FALSE(IsOpen(forSale));
}

TEST_F(InputExtensionsTest, ASwipeTakesACoinButMovesTheMapUnderAChest) {
    StartWhere(false);
    Tap(meadow);  // opens it
    coins.hexes = chests.hexes = {meadow};
    const Vec2 start = game->PointOf(meadow);
    game->tester.Drag(start, start + Vec2{-200, 0});
    EXPECT_FALSE(coins.Contains(meadow));
    EXPECT_EQ(game->PointOf(meadow), start);
    game->tester.Drag(start, start + Vec2{-200, 0});
    EXPECT_TRUE(chests.Contains(meadow));
    EXPECT_LT(game->PointOf(meadow).x, start.x - 100);
}

}  // namespace
}  // namespace mapwright
