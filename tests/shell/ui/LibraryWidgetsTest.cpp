#include <gmock/gmock.h>

#include "RealGame.h"
#include "Snapshot.h"
#include "debug/Monitors.h"
#include "debug/UiSamples.h"
#include "debug/widgets/CustomButton.h"
#include "debug/widgets/SmallWidgets.h"
#include "services/core/ids/ResourceIds.h"
#include "services/wrapper/LocalizationManager.h"
#include "shell/ui/ConfirmationScreen.h"
#include "shell/ui/StateView.h"
#include "shell/ui/TweenBehaviour.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

class LibraryWidgetsTest : public testing::Test, protected RealGame {
protected:
    LibraryWidgetsTest()
        : RealGame([](Container& scene) {
              InstallUiSamples(scene);
              BindWindow<ConfirmationScreen>(scene, "ConfirmationScreen", {.layout = "SampleQuestion"});
          }) {}

    Node& Build(std::string_view layout) {
        return application.layouts.Build(layout, Get<UiHierarchyProvider>().debugObject);
    }
    void Do(std::string_view command) {
        application.commands.Run(command);
        tester.Run(0.4f);
    }
};

TEST_F(LibraryWidgetsTest, CountersEndOnTheirExactValue) {
    auto& text = Build("SamplePrice").Find<Text>("Amount");
    const std::pair<std::function<Tween()>, std::string> cases[] = {
        {[&] { return AnimateTextCounter(text, 0, 25'000, 0.3f, "+"); }, "+25K"},
        {[&] { return AnimateTextCounter(text, 1, 4'999'999'999'999, 0.3f); }, "4.9T"},
        {[&] { return AnimateTextCounterWithIcon(text, 9, 7, "<sprite name=coin>", 0.3f); }, "7<sprite name=coin>"},
        {[&] { return AnimateDecimalTextCounter(text, 1, 1.5f, 0.3f, 2, "x"); }, "x1.5"},
        {[&] { return AnimateDecimalTextCounter(text, 1, 0.125f, 0.3f, 2); }, "0.12"},
        {[&] { return AnimatePercentTextCounter(text, 0.25f, 1.5f, 0.3f); }, "150%"},
        {[&] { return AnimatePercentTextCounter(text, 0, 0.125f, 0.3f); }, "12.5%"},
        {[&] { return AnimateTimeTextCounter(text, 0, 3'725, 0.3f); }, "1h 2m"},
    };
    for (auto& [start, end] : cases) {
        start();
        tester.Run(0.05f);
        EXPECT_NE(text.text, end);
        tester.Run(0.3f);
        EXPECT_EQ(text.text, end);
    }
    Get<LocalizationManager>().OverrideSystemLanguage(SystemLanguage::Ukrainian);
    AnimatePercentTextCounter(text, 0, 0.125f, 0.3f);
    tester.Run(0.35f);
    EXPECT_EQ(text.text, "12,5%");
}

TEST_F(LibraryWidgetsTest, ABarGlidesUnlessItIsSetAtOnce) {
    auto& bar = Build("Styles/Progress").Get<RoundedProgressBar>();
    auto& count = bar.node.Find<Text>("Count");
    bar.clampValue = {0.1f, 1};
    bar.SetProgress(12'500, 50'000);
    tester.Run(0.1f);
    EXPECT_EQ(count.text, "12.5K/50K");
    EXPECT_TRUE(bar.value > 0 && bar.value < 0.25f);
    bar.SetFillAmount(0.02f, Fill::AtOnce);
    tester.Run(0.5f);
    EXPECT_EQ(bar.value, 0.1f);
    bar.SetProgress(5, 0, ProgressText::Max, Fill::AtOnce);
    EXPECT_EQ(bar.value, 0);
    EXPECT_EQ(count.text, "Max");
}

TEST_F(LibraryWidgetsTest, ABarFillsInItsDirection) {
    auto& bar = Build("Styles/Progress").Get<RoundedProgressBar>();
    constexpr Color paint = Color::FromHex(0xFF00FF);
    bar.node.place.size = {200, 200};
    bar.filling = {.fill = paint};
    bar.SetFillAmount(0.4f, Fill::AtOnce);
    tester.Run(0.1f);
    using enum FillDirection;
    const std::pair<FillDirection, Vec2> starts[] = {
        {Right, {-70, 0}}, {Left, {70, 0}}, {Up, {0, -70}}, {Down, {0, 70}}};
    for (auto [direction, start] : starts) {
        bar.fillDirection = direction;
        const Snapshot seen(application);
        const Vec2 middle = bar.node.StageBounds().Center();
        EXPECT_EQ(seen.Count(paint, middle + start, {}), 1);
        EXPECT_EQ(seen.Count(paint, middle, {}) + seen.Count(paint, middle - start, {}), 0);
    }
}

TEST_F(LibraryWidgetsTest, AStateShowsItsOwnNodesAndHidesTheOthers) {
    auto& view = Build("LeftHudItem");
    auto& states = view.Get<StateView>();
    states.states.push_back({"Both", {"Timer", "NewPack"}, {{"Icon", "Assets/Pictures/Icons/gift.svg"}}});
    auto shownIn = [&](std::string_view state) {
        states.SetCurrent(state);
        return std::pair(view.Find("Timer").Active(), view.Find("NewPack").Active());
    };
    EXPECT_EQ(shownIn("Timed"), std::pair(true, false));
    view.Find("NewPack").SetActive(true);
    EXPECT_EQ(shownIn("Timed"), std::pair(true, true)) << "the present state changes nothing";
    EXPECT_EQ(shownIn("Unlisted"), std::pair(false, false));
    EXPECT_EQ(shownIn("Both"), std::pair(true, true));
    EXPECT_TRUE(view.Find<Image>("Icon").picture);
}

TEST_F(LibraryWidgetsTest, DescribedMovementsRestartAndCompleteWithTheLongest) {
    auto& view = Build("SamplePrice");
    auto& behaviour = view.Add<TweenBehaviour>();
    using enum TweenBehaviour::Moves;
    behaviour.isManual = true;
    behaviour.tweens = {{Position, "", {0, 0}, {100, 0}, 1}, {Alpha, "Icon", {1}, {0}, 0.2f}};
    int completed = 0;
    auto counting = behaviour.Completed.Connect([&] { ++completed; });
    tester.Run(0.5f);
    EXPECT_EQ(view.place.position.x, 0);
    behaviour.Play();
    tester.Run(0.9f);
    behaviour.Play();
    EXPECT_EQ(view.Find("Icon").alpha, 1);
    tester.Run(0.9f);
    EXPECT_EQ(completed, 0);
    tester.Run(0.2f);
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(view.place.position.x, 100);
    behaviour.Play();
    view.Remove();
    tester.Run(1.5f);
    EXPECT_EQ(completed, 1);
}

TEST_F(LibraryWidgetsTest, SmallWidgetsChangeOnlyWhatTheyAreFor) {
    auto& view = Build("SamplePrice");
    auto& price = view.Get<PriceShortUI>();
    price.SetMax();
    price.SetPrice({Constants::UserResource::COIN, 12'500});
    price.SetPrice({"unknown", 12'600});
    EXPECT_EQ(view.Find<Text>("Amount").text, "12.6K");
    EXPECT_THAT(view.Find<Image>("Icon").picture.Address(), testing::EndsWith("coin.svg"));
    EXPECT_FALSE(view.Find("Icon").Active());

    auto& group = view.Add<CanvasGroupComposite>();
    group.canvasGroups = {"Amount"};
    group.SetAlpha(0.5f);
    EXPECT_EQ(std::pair(view.Find("Icon").alpha, view.Find("Amount").alpha), std::pair(1.f, 0.5f));

    auto& panel = Build("Styles/Layer");
    panel.Add<SetRectTransformTopOffset>().followRectTransform = "Amount";
    application.loop.Step();
    EXPECT_EQ(panel.StageBounds(), Rect(0, 0, 1080, 1920 - 76));
}

TEST_F(LibraryWidgetsTest, TabsKeepOnePageInFrontAlsoUnderAQuestion) {
    Do("overlay");
    Do("sample tabs");
    EXPECT_TRUE(tester.CanSee("SampleWidgetsPage") && !tester.CanSee("SampleTextPage"));
    tester.Tap("TextTab");
    Do("sample question");
    EXPECT_TRUE(tester.CanSee("SampleTextPage") && !tester.CanSee("SampleWidgetsPage"));
    EXPECT_TRUE(tester.Find("WidgetsTab").Get<Shape>().muted);
    EXPECT_EQ(tester.Find("History").Get<Text>().text,
              "<size=150%><b>History</b></size>\n"
              "SampleTextPage - <color=yellow><b>Blur</b></color>\n"
              "SampleQuestion - <color=green><b>Focus</b></color>\n");
    Do("overlay");
    tester.Tap("No");

    auto& windows = Get<ScreenStack>();
    windows.Push(windows.GetScreen(windows.Row("SampleWidgetsPage")));
    tester.Run(0.4f);
    EXPECT_TRUE(tester.CanSee("SampleWidgetsPage") && !tester.CanSee("SampleTextPage"));
    tester.Tap("Close");
    tester.Run(0.4f);
    EXPECT_EQ(windows.Count(), 0);
    EXPECT_FALSE(tester.CanSee("SampleTabs"));
}

TEST_F(LibraryWidgetsTest, OnlyYesConfirms) {
    for (std::string choice : {"Yes", "No", "Yes", "Close", "Yes", "back"}) {
        std::optional<bool> answer;
        Scope scope;
        scope.Start([](Navigator& navigator, std::optional<bool>& answer) -> Flow<> {
            answer = co_await navigator.Show<ConfirmationScreen>();
        }(Get<Navigator>(), answer));
        tester.Run(0.4f);
        choice == "back" ? tester.Press(choice) : tester.Tap(choice);
        tester.Run(0.4f);
        EXPECT_EQ(answer, choice == "Yes") << choice;
    }
}

TEST_F(LibraryWidgetsTest, ACustomButtonTakesOneFingerOnly) {
    struct Witness : CustomButton, ICustomButtonClickHandler {
        using CustomButton::CustomButton;
        void ButtonPushed() override { told += 'v'; }
        void ButtonReleased() override { told += '^'; }
        void ButtonClicked() override { told += '!'; }
        std::string told;
    };
    auto& button = Build("SamplePrice").Add<Witness>();
    auto& input = application.input;
    const Vec2 on = button.node.StagePoint(), off = on + Vec2{0, 200};
    tester.Run(0.1f);
    input.Press(1, on);
    for (auto point : {on, off, on}) input.Move(1, point), tester.Run(0.05f);
    input.Release(1);
    tester.Run(0.05f);
    EXPECT_THAT(std::exchange(button.told, {}), testing::StartsWith("v^v^"));
    tester.Tap(on);
    EXPECT_EQ(std::exchange(button.told, {}), "v^!");
    input.Press(7, off);
    tester.Tap(on);
    EXPECT_EQ(button.told, "^");
}

TEST_F(LibraryWidgetsTest, TheMonitorsRoundAsTheySay) {
    Do("overlay");
    auto& counter = tester.Find("Fps").Get<FpsCounter>();
    for (int frame = 0; frame < 7; ++frame) counter.AddFrame(0.04f);
    EXPECT_EQ(counter.node.Find<Text>("Current").text, "");
    counter.AddFrame(0.04f);
    tester.Tap("Fps");
    EXPECT_EQ(tester.Find("Fps/Min").Get<Text>().text, "min: 25");
    EXPECT_EQ(ProfilerMonitor::Count(1000), "1000");
    EXPECT_EQ(ProfilerMonitor::Count(1999), "1.0 k");
    EXPECT_EQ(ProfilerMonitor::Megabytes(1'048'575), "0 MB");
}

}  // namespace
}  // namespace mapwright
