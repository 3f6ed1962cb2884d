
#include "engine/base/Log.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/nodes/Canvas.h"
#include "engine/run/Tester.h"
#include "engine/widgets/Bars.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/List.h"
#include "engine/widgets/NodePool.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Visuals.h"

using namespace mapwright;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class InterfaceTest : public testing::Test {
protected:
    void Write(const std::string& layout, std::string_view text) { folder.Write("Layouts/" + layout + ".json", text); }
    Node& Build(std::string_view text) {
        Write("Test", text);
        application.layouts.Forget();
        auto& node = application.layouts.Build("Test", application.stage.Root());
        application.loop.Step();
        return node;
    }
    template <class Function>
    std::string ErrorOf(Function function) {
        try {
            function();
        } catch (const Commands::Error& error) { return error.what(); }
        return "none";
    }

    TemporaryFolder folder;
    Application application{{.screen = {.mode = ScreenMode::Headless},
                             .dataFolder = folder.Path() / "data",
                             .contentFolder = folder.Path()}};
    Tester tester{application};
};

// Three buttons in a row.
constexpr std::string_view buttons = R"({"stretch": "Both", "Canvas": {}, "children": [
    {"name": "Buy", "at": "Left", "size": [200, 100], "Button": {}, "children": [{"name": "Price", "Text": "5"}]},
    {"name": "Sell", "size": [200, 100], "Button": {}},
    {"name": "Close", "at": "Right", "size": [200, 100], "Button": {}}]})";

TEST_F(InterfaceTest, ClicksAreDroppedWhileTheFlowOfTheirButtonsRuns) {
    auto& root = Build(buttons);
    auto &buy = root.Find<Button>("Buy"), &sell = root.Find<Button>("Sell"), &close = root.Find<Button>("Close");
    int started = 0, heard = 0;
    Event<> finish;
    auto trade = [](int& count, Event<>& end) -> Flow<> {
        ++count;
        co_await end.Next();
    };
    StartOnClick(root.LifeScope(), {&buy, &sell}, [&] { return trade(started, finish); });
    root.LifeScope().Add(close.Clicked.Connect([&] { ++heard; }));
    tester.Tap("Price");  // a finger on the price touches the button
    tester.Tap("Buy");
    tester.Tap("Sell");
    tester.Tap("Close");
    tester.Tap("Close");
    EXPECT_EQ(started, 1);
    EXPECT_EQ(heard, 2);
    finish.Raise();
    tester.Tap("Sell");
    EXPECT_EQ(started, 2);
}

TEST_F(InterfaceTest, AButtonAnswersOnlyWhenPressAndReleaseAreOnItAndItIsUsable) {
    auto& root = Build(buttons);
    auto& sell = root.Find<Button>("Sell");
    int clicks = 0;
    const auto connection = sell.Clicked.Connect([&] { ++clicks; });
    application.input.Press(1, {540, 960});
    application.loop.Step();
    EXPECT_TRUE(sell.Pressed());
    application.input.Move(1, {540, 1200});
    application.loop.Step();
    EXPECT_FALSE(sell.Pressed());
    application.input.Move(1, {560, 960});
    application.loop.Step();
    EXPECT_TRUE(sell.Pressed());
    application.input.Move(1, {540, 1200});
    application.input.Release(1);
    application.loop.Step();
    EXPECT_EQ(clicks, 0);
    sell.node.interactable = false;
    tester.Tap("Sell");
    EXPECT_EQ(clicks, 0);
    sell.node.interactable = true;
    tester.Tap("Sell");
    EXPECT_EQ(clicks, 1);
}

TEST_F(InterfaceTest, AQuickFingerIsMetWhereItWentDown) {
    auto& sell = Build(buttons).Find<Button>("Sell");
    std::vector<Vec2> heard;
    const auto down =
        application.input.FingerDown.Connect([&](const Finger& finger) { heard.push_back(finger.position); });
    const auto moved =
        application.input.FingerUpdate.Connect([&](const Finger& finger) { heard.push_back(finger.position); });
    application.input.Press(1, {540, 960});
    application.input.Move(1, {540, 1200});
    application.loop.Step();
    EXPECT_THAT(heard, ElementsAre(Vec2{540, 960}, Vec2{540, 1200}));
    application.input.Move(1, {540, 960});
    application.loop.Step();
    EXPECT_TRUE(sell.Pressed());
}

TEST_F(InterfaceTest, TapsThatComeTogetherAfterAHitchAreHeardOneAfterAnother) {
    auto& input = application.input;
    auto& root = Build(buttons);
    int clicks = 0, together = 0;
    for (auto* name : {"Buy", "Sell"}) root.LifeScope().Add(root.Find<Button>(name).Clicked.Connect([&] { ++clicks; }));
    root.LifeScope().Add(input.FingerDown.Connect([&] { together += input.FingerCount() > 1; }));
    constexpr int taps = 6;
    for (int tap = 0; tap < taps; ++tap) {
        const int finger = 1 + tap % 3;
        input.Press(finger, root.Find(tap % 2 == 0 ? "Buy" : "Sell").StagePoint());
        input.Release(finger);
    }
    application.loop.Advance(0.5);
    for (int frame = 0; frame < taps; ++frame) application.loop.Step();
    EXPECT_EQ(clicks, taps);
    EXPECT_EQ(together, 0);
}

TEST_F(InterfaceTest, ADisabledButtonIsGreyFromItsFirstFrame) {
    auto& buy = Build(R"({"size": [200, 100], "Shape": "#00FF00", "Button": {}, "interactable": false})");
    auto isGreen = [&] {
        application.Draw();
        return std::ranges::any_of(application.painter.List().Vertices(),
                                   [](auto& vertex) { return vertex.color.g > 2 * vertex.color.r; });
    };
    EXPECT_FALSE(isGreen());
    buy.interactable = true;
    EXPECT_TRUE(isGreen());
}

TEST_F(InterfaceTest, CoversHolesMasksAndLocksDecideWhoGetsATouch) {
    auto& root = Build(buttons);
    auto& cover = root.AddChild("Cover");
    cover.place.size = {1080, 1920};
    auto& area = cover.Add<TouchArea>();
    EXPECT_EQ(ErrorOf([&] { tester.Tap("Sell"); }), "\"Sell\" lies under Test/Cover");
    area.polygon = {{0, 0}, {0.3f, 0}, {0.3f, 1}, {0, 1}};
    EXPECT_EQ(ErrorOf([&] { tester.Tap("Sell"); }), "none");
    EXPECT_THAT(ErrorOf([&] { tester.Tap("Buy"); }), HasSubstr("lies under"));
    cover.Remove();

    auto& mask = root.Add<Mask>();
    mask.inset.right = 300;
    EXPECT_EQ(ErrorOf([&] { tester.Tap("Close"); }), "\"Close\" takes no touches now");
    mask.inset.right = 0;

    {
        CanvasLock lock(application.stage, {&root.Find("Buy")});
        EXPECT_EQ(ErrorOf([&] { tester.Tap("Buy"); }), "none");
        EXPECT_THAT(ErrorOf([&] { tester.Tap("Sell"); }), HasSubstr("takes no touches"));
    }
    EXPECT_EQ(ErrorOf([&] { tester.Tap("Sell"); }), "none");
    EXPECT_EQ(ErrorOf([&] { tester.Tap("Rent"); }), "there is no \"Rent\" on the screen");
}

TEST_F(InterfaceTest, AScrollViewFollowsTheFingerAndNeverRestsOutside) {
    auto& root = Build(R"({"size": [600, 800], "ScrollView": {}, "children": [
        {"name": "Content", "at": "Top", "stretch": "Width", "height": "Fit", "Column": 10, "children": [
            {"name": "Row", "size": [500, 390], "Button": {}}]}]})");
    auto& view = root.Get<ScrollView>();
    int clicks = 0;
    FillList(view.Content().Find("Row"), std::views::iota(0, 4),
             [&](Node& row, int) { row.LifeScope().Add(row.Get<Button>().Clicked.Connect([&] { ++clicks; })); });
    application.loop.Step();
    EXPECT_EQ(view.Content().Size(), Vec2(600, 1590));
    EXPECT_EQ(view.NormalizedPosition().y, 1);

    tester.Drag({540, 800}, {540, 1000});
    EXPECT_NEAR(view.Offset().y, 182, 30);
    EXPECT_EQ(clicks, 0);
    tester.Run(3);
    EXPECT_GT(view.Offset().y, 250) << "it glides on";
    EXPECT_LT(view.NormalizedPosition().y, 1);

    view.SetOffset({0, 5000});
    tester.Run(3);
    EXPECT_EQ(view.Offset().y, 790);
    EXPECT_EQ(view.NormalizedPosition().y, 0);
    application.input.Wheel({540, 960}, 100);
    application.loop.Step();
    EXPECT_NEAR(view.NormalizedPosition().y, 1, 0.001f);
    tester.Tap({540, 1200});
    EXPECT_EQ(clicks, 1);
}

TEST_F(InterfaceTest, TheWheelPinchesButPressesNothing) {
    auto& root = Build(R"({"size": [1080, 1920], "children": [{"name": "Buy", "stretch": "Both", "Button": {}}]})");
    int clicks = 0;
    root.LifeScope().Add(root.Find<Button>("Buy").Clicked.Connect([&] { ++clicks; }));
    float ratio = 1;
    const auto pinching =
        application.input.FingerUpdate.Connect([&](auto&) { ratio = std::min(ratio, application.input.PinchRatio()); });
    application.input.Wheel({540, 960}, 1);
    tester.Run(1);
    EXPECT_LT(ratio, 0.95f);
    EXPECT_EQ(clicks, 0);
    EXPECT_EQ(application.input.FingerCount(), 0);
}

TEST_F(InterfaceTest, RowsAndGridsPlaceTheirChildren) {
    auto& root = Build(R"({"size": [600, 300], "children": [
        {"name": "Row", "stretch": "Both", "Row": {"spacing": 20, "padding": 10, "vertical": "Bottom"}, "children": [
            {"name": "Icon", "size": [100, 100]},
            {"name": "Bar", "width": "Grow", "size": [0, 50]},
            {"name": "Hidden", "active": false, "size": [100, 100]},
            {"name": "Square", "width": {"minimum": 60}, "height": "Grow", "size": [40, 0]}]},
        {"name": "Short", "stretch": "Both", "Row": {}, "children": [{"name": "Most", "width": {"grow": 1, "maximum": 200}, "size": [0, 50]}]},
        {"name": "Grid", "stretch": "Both", "Grid": {"cell": [150, 100], "spacing": 10, "horizontal": "Left", "vertical": "Top"},
         "children": [{"name": "A"}, {"name": "B"}, {"name": "C"}, {"name": "D"}]}]})");
    auto boundsOf = [&](std::string_view name) {
        auto& node = root.Find(name);
        const auto corner = node.PointIn(root, {node.LocalRect().x, node.LocalRect().y}) + Vec2{300, 150};
        return Rect{corner.x, corner.y, node.Size().x, node.Size().y};
    };
    EXPECT_EQ(boundsOf("Icon"), Rect(10, 10, 100, 100));
    EXPECT_EQ(boundsOf("Bar"), Rect(130, 10, 380, 50));
    EXPECT_EQ(boundsOf("Square"), Rect(530, 10, 60, 280));
    EXPECT_EQ(boundsOf("Most"), Rect(200, 125, 200, 50));
    EXPECT_EQ(boundsOf("C"), Rect(320, 200, 150, 100));
    EXPECT_EQ(boundsOf("D"), Rect(0, 90, 150, 100));
}

TEST_F(InterfaceTest, ASafeAreaKeepsClearOfTheDevicesBars) {
    auto& area = Build(R"({"SafeArea": {}})");
    for (int times : {1, 2}) {
        application.stage.SetScreen({1080, 2340}, {0, 60, 1080, 2180});
        EXPECT_EQ(area.StageBounds(), Rect(0, 60, 1080, 2180)) << times;
    }
}

TEST_F(InterfaceTest, ValuesAreSetByFingersAndKeys) {
    auto& root = Build(R"({"stretch": "Both", "children": [
        {"name": "Music", "at": "Top", "size": [200, 100], "Toggle": true, "children": [{"name": "On"}, {"name": "Off"}]},
        {"name": "Volume", "size": [400, 60], "Slider": {"steps": 4}},
        {"name": "Name", "at": "Bottom", "size": [400, 100], "Text": {}, "InputField": {"maximumLength": 6, "placeholder": "Who?"}}]})");
    auto& toggle = root.Find<Toggle>("Music");
    EXPECT_TRUE(root.Find("On").Active());
    tester.Tap("Music");
    EXPECT_FALSE(toggle.IsOn());
    EXPECT_TRUE(root.Find("Off").Active());
    EXPECT_FALSE(root.Find("On").Active());

    auto& slider = root.Find<Slider>("Volume");
    std::vector<float> told;
    const auto volume = slider.Changed.Connect([&](float value) { told.push_back(value); });
    tester.Drag({350, 960}, {900, 960});
    EXPECT_THAT(told, ElementsAre(0.25f, 0.5f, 0.75f, 1));

    auto& field = root.Find<InputField>("Name");
    std::string submitted;
    const auto name = field.Submitted.Connect([&](const std::string& text) { submitted = text; });
    EXPECT_EQ(root.Find<Text>("Name").text, "Who?");
    tester.Type("nobody listens");
    tester.Tap("Name");
    tester.Type("Zo\të\n<b>ab");
    tester.Press("Backspace");
    tester.Press("Return");
    EXPECT_EQ(submitted, "Zoë<b");
}

TEST_F(InterfaceTest, ALayoutBuildsOnOthersAndListsCopyTheirFirstRow) {
    Write("Card", R"({"size": [300, 100], "Shape": {"fill": "#FFFFFF", "radius": 20}, "children": [
        {"name": "Title", "Text": {"text": "Card", "size": 50}}]})");
    auto& root = Build(R"({"children": [{"use": "Card", "name": "Offer", "Shape": {"fill": "#FFC93C"}, "children": [
        {"name": "Title", "Text": "Offer"}, {"name": "Price", "Text": "7"}]}]})");
    auto& offer = root.Find("Offer");
    offer.Find<Text>("Price").text = "changed";
    auto& list = FillList(offer, std::vector{1, 2, 3}, [](Node&, int) {});
    ASSERT_EQ(list.Count(), 3);
    EXPECT_FALSE(offer.Active());
    auto& row = list.At(2);
    EXPECT_EQ(row.Get<Shape>().style.radius, 20);
    EXPECT_EQ(row.Find<Text>("Title").text, "Offer");
    EXPECT_EQ(row.Find<Text>("Title").style.size, 50);
    EXPECT_EQ(row.Find<Text>("Price").text, "7");
    auto& footer = root.AddChild();
    FillList(offer, std::vector{1}, [](Node&, int) {});
    EXPECT_EQ(footer.Index(), 2);
}

// A component of a game: its service comes from the container of its scene.
struct Wallet {
    int coins = 5;
};
struct CoinLabel : Component {
    CoinLabel(Node& owner, Wallet& wallet) : Component(owner), wallet(wallet) {}
    void Fields(RecordFields& field) { field("prefix", prefix); }
    void OnActivated() override { node.Get<Text>().text = fmt::format("{}{}", prefix, wallet.coins); }
    Wallet& wallet;
    std::string prefix;
};

TEST_F(InterfaceTest, GamesAddComponentsWithServicesAndPoolTheirNodes) {
    application.layouts.Register<CoinLabel>("prefix");
    application.container.Bind<Wallet>();
    application.stage.Root().SetContainer(application.container);
    auto& root = Build(R"({"children": [{"name": "Coins", "Text": {}, "CoinLabel": "$"}]})");
    auto& label = root.Find("Coins");
    EXPECT_EQ(label.Get<Text>().text, "$5");

    NodePool pool(label, 1);
    auto &first = pool.Take(), &second = pool.Take();
    EXPECT_EQ(second.Get<Text>().text, "$5");
    EXPECT_FALSE(label.Active());
    pool.GiveBack(first);
    pool.GiveBack(second);
    EXPECT_TRUE(second.Removed());
    EXPECT_EQ(&pool.Take(), &first);
    pool.GiveBack(first);
    Log::Capture log;
    pool.GiveBack(first);
    EXPECT_TRUE(log.Contains("was given back twice"));
}

// Runs an action whenever its node becomes active.
struct Activated : Component {
    Activated(Node& owner, std::function<void()> action) : Component(owner), action(std::move(action)) {}
    void OnActivated() override { action(); }
    std::function<void()> action;
};

TEST_F(InterfaceTest, NodesChangeWhileTheyAreSwitchedAndRemoved) {
    auto& node = application.stage.Root().AddChild("Changing");
    node.SetActive(false);
    EXPECT_TRUE(node.ActiveScope().HasEnded());
    int activations = 0;
    node.Add<Activated>([&] {
        if (node.Components().size() == 1) node.Add<Activated>([&] { ++activations; });
    });
    node.SetActive(true);
    EXPECT_EQ(activations, 1) << "the second component is activated as it is added";
    EXPECT_FALSE(node.ActiveScope().HasEnded());

    node.AddChild("Before");
    node.Remove();
    Handle<Node> late = node.AddChild("Late");
    node.RemoveChildren();
    application.loop.Step();
    EXPECT_FALSE(late) << "it went with its parent";
}

TEST_F(InterfaceTest, MistakesInLayoutsAreNamedWithFileAndLine) {
    struct Case {
        const char *text, *complaint;
    };
    for (auto* layout : {"Hub/Row", "Offers/Row", "Offers/OfferRow"}) Write(layout, "{}");
    Write("Card", R"({"children": [{"name": "Panel", "Column": {}, "children": [{"name": "Title"}]}]})");
    Log::Capture log;
    for (auto [text, complaint] : {
             Case{"{\"use\": \"Row\"}", "Assets/Layouts/Hub/Row.json and Assets/Layouts/Offers/Row.json"},
             Case{"{\"size\": [5, 5],\n\"sise\": 3}", "Test.json: Test: nothing is called \"sise\" here (line 2)"},
             Case{"{\"Column\": {\"padding\": {\"top\": 5,\n\"botom\": 5}}}",
                  "Test.json: Test: Column: padding: nothing is called \"botom\" here (line 2)"},
             Case{"{\"position\": {\"x\": 5, \"z\": 5}}", "Test: position: nothing is called \"z\" here (line 1)"},
             Case{"{\n\n\"Buton\": {}}", "there is no component \"Buton\" (line 3)"},
             Case{"{\"Text\": {\"text\": \"a\",\n \"color\": \"greenish\"}}", "Text: color: expected a colour"},
             Case{R"({"Text": {"text": "a", "horizontal": "Lft"}})",
                  "Text: horizontal: expected one of Left, Center, Right, found \"Lft\" (line 1)"},
             Case{"{\"at\": \"Middle\"}", "expected a spot like \"TopLeft\", found Middle (line 1)"},
             Case{"{\"children\": [\n{]}", "Assets/Layouts/Test.json: line 2"},
             Case{"{\"use\": \"Test\"}", "uses itself"},
             Case{R"({"use": "Card", "children": [{"name": "Title"}]})",
                  "new node; \"Panel/Title\" changes the inherited"},
             Case{R"({"use": "Card", "children": [{"name": "Panel/Titel"}]})",
                  "nothing inherited is called \"Panel/Titel\""},
             Case{R"({"use": "Card", "children": [{"name": "Panel/Title", "stretch": "Both"}]})",
                  "Test/Panel/Title: stretched along its row or column"},
             Case{"{\"use\": \"Nothing\"}", "Assets/Layouts/Nothing.json is missing, asked for by Assets/Layouts/Test"},
         }) {
        Build(text);
        EXPECT_TRUE(log.Contains(complaint)) << complaint;
        EXPECT_EQ(log.Take().size(), 1u) << text;
    }
}

}  // namespace
