#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Fonts.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Layouts.h"
#include "shell/ui/Navigator.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using Lines = std::vector<std::string>;

// Windows that write down what happens to them.
class NotingWindow : public Window {
public:
    NotingWindow(Node& view, Lines& lines) : Window(view), lines(lines) {}
    Lines& lines;
    std::string Name() const { return Row().id.substr(Row().id.rfind(':') + 1); }

protected:
    void OnCreate() override { Note("created"); }
    void OnShow() override { Note("shows"); }
    void OnFocus() override { Note("has focus"); }
    void OnBlur() override { Note("lost focus"); }
    void OnHide() override { Note("hides"); }
    void OnRemove() override { Note("removed"); }
    void Note(std::string_view what) { lines.push_back(fmt::format("{} {}", Name(), what)); }
};

struct IPurse {
    virtual ~IPurse() = default;
    virtual void SetData(int coins) = 0;
};
struct Map : NotingWindow {
    using NotingWindow::NotingWindow;
};
struct Shop : NotingWindow, IPurse {
    using NotingWindow::NotingWindow;
    void SetData(int coins) override { Note(fmt::format("gets {}", coins)); }
};
struct Question : NotingWindow {
    using NotingWindow::NotingWindow;
    bool result = false;
    bool BackHandler() override { return State() == ScreenState::Focus; }
};
struct Shy : NotingWindow {
    using NotingWindow::NotingWindow;
    void OnShow() override { Close(); }
};
struct Tabs : NotingWindow {
    using NotingWindow::NotingWindow;
};
struct Page : NotingWindow {
    using NotingWindow::NotingWindow;
};
struct OtherPage : NotingWindow {
    using NotingWindow::NotingWindow;
};

class NavigationTest : public testing::Test {
protected:
    NavigationTest() {
        container.Give(lines);
        BindWindow<Map>(container, "Map");
        BindWindow<Shop, IPurse>(container, "Shop");
        BindWindow<Question>(container, "Question", {.lazy = true});
        BindWindow<Shy>(container, "Shy");
        const auto tabs = TypeName<Tabs>();
        BindWindow<Tabs>(container, "Tabs");
        BindWindow<Page>(container, "Page", {.parent = tabs});
        BindWindow<OtherPage>(container, "OtherPage", {.parent = tabs});
        container.Check();
        stack.emplace(container.GetAll<WindowRow>(), [this](auto& layout, Node* parent) {
            auto& view = (parent ? *parent : stage.Root()).AddChild(layout);
            view.SetActive(false);
            return &view;
        });
        navigator.emplace(*stack);
    }

    // Removes its nodes first, as a scene does when it ends.
    ~NavigationTest() override {
        stage.Root().RemoveChildren();
        stage.FreeRemovedNodes();
    }

    template <class T>
    std::shared_ptr<Window> Get() {
        return stack->GetScreen(stack->Row(typeid(T)));
    }
    template <class T>
    void Push() {
        stack->Push(Get<T>());
    }
    // Starts opening a window, and gives it time to get the focus.
    template <class T, class... Data>
    void Open(Data... data) {
        scope.Start(Forget(navigator->ShowWindow<T>(data...)));
        loop.Step();
    }
    template <class T>
    static Flow<> Forget(Flow<T> flow) {
        co_await flow;
    }
    Lines Take() { return std::exchange(lines, {}); }
    Lines OpenWindows() {
        Lines open;
        for (int place = 0; place < stack->Count(); ++place)
            open.push_back(dynamic_cast<NotingWindow*>(stack->At(place))->Name());
        return open;
    }

    Loop loop;
    Atlas atlas;
    Pictures pictures{atlas, [](auto) { return std::nullopt; }};
    Fonts fonts{atlas};
    Files files;
    Layouts layouts{files};
    Input input;
    Stage stage{input, pictures, fonts, layouts};
    Lines lines;
    Container container;
    std::optional<ScreenStack> stack;
    std::optional<Navigator> navigator;
    Scope scope;
};

TEST_F(NavigationTest, TellsEachStepInOrder) {
    scope.Add(navigator->WindowOpen.Connect([&](Window& window) {
        lines.push_back(fmt::format("open: {} of {}", &window == stack->Current(), stack->Count()));
    }));
    scope.Add(navigator->WindowClose.Connect([&] { lines.push_back(fmt::format("closed: {} left", stack->Count())); }));
    Push<Map>();
    EXPECT_THAT(Take(), ElementsAre("Map created", "open: true of 1", "Map shows", "Map has focus"));
    EXPECT_TRUE(Get<Map>()->node.catchesTouches);

    Open<Shop>(7);
    EXPECT_THAT(Take(), ElementsAre("Shop created", "Map lost focus", "Shop gets 7", "open: true of 2", "Shop shows",
                                    "Shop has focus"));
    EXPECT_FALSE(Get<Map>()->node.catchesTouches);
    EXPECT_TRUE(Get<Map>()->node.Active());

    Open<Shop>(8);
    EXPECT_THAT(Take(), ElementsAre()) << "it is on top already";

    navigator->Back();
    EXPECT_THAT(Take(), ElementsAre("closed: 1 left", "Shop lost focus", "Shop hides", "Map has focus"));
    loop.Run(0.2f);
    EXPECT_FALSE(Get<Shop>()->node.Active());
}

TEST_F(NavigationTest, PagesNeverShowWithoutTheirParents) {
    Push<Page>();
    EXPECT_THAT(Take(), ElementsAre("Tabs created", "Page created", "Tabs shows", "Page shows", "Tabs has focus",
                                    "Page has focus"));
    stack->Replace(Get<OtherPage>());
    EXPECT_THAT(Take(), ElementsAre("OtherPage created", "Page lost focus", "Page hides", "OtherPage shows",
                                    "OtherPage has focus"))
        << "what both share stays as it is";
    Push<Map>();
    EXPECT_THAT(Take(),
                ElementsAre("Map created", "OtherPage lost focus", "Tabs lost focus", "Map shows", "Map has focus"));
    stack->ReplaceTo(Get<OtherPage>());
    EXPECT_THAT(Take(), ElementsAre("Map lost focus", "Map hides", "Tabs has focus", "OtherPage has focus"));
    stack->ReplaceTo(Get<Map>());
    EXPECT_THAT(Take(), ElementsAre("OtherPage lost focus", "Tabs lost focus", "OtherPage hides", "Tabs hides",
                                    "Map shows", "Map has focus"));
    loop.Run(0.2f);
    Push<Page>();
    EXPECT_EQ(Get<Tabs>()->node.VisibleAlpha(), 1);
}

TEST_F(NavigationTest, AWindowOpensOnceAndComesUpWhenItIsAskedForAgain) {
    bool isFirstOver = false;
    scope.Start([](Navigator& navigator, bool& isFirstOver) -> Flow<> {
        co_await navigator.Show<IPurse>(1);
        isFirstOver = true;
    }(*navigator, isFirstOver));
    Push<Map>();
    Take();
    Open<IPurse>(2);
    EXPECT_THAT(Take(), ElementsAre("Shop hides", "Map lost focus", "Shop gets 2", "Shop shows", "Shop has focus"));
    EXPECT_THAT(OpenWindows(), ElementsAre("Shop", "Map"));
    loop.Run(0.1f);
    EXPECT_TRUE(isFirstOver) << "nobody waits for a window that has gone elsewhere";

    Push<Question>();
    Take();
    EXPECT_FALSE(navigator->TryClose<IPurse>());
    Get<Shop>()->Close();
    EXPECT_THAT(Take(), ElementsAre("Shop hides")) << "it closes itself, not the one on top";
    Open<IPurse>(3);
    EXPECT_TRUE(navigator->TryClose<IPurse>());
    EXPECT_THAT(OpenWindows(), ElementsAre("Question", "Map"));
}

TEST_F(NavigationTest, GoesBackToAndPastAWindow) {
    Push<Map>();
    Push<Shop>();
    Push<Question>();
    navigator->BackTo<IPurse>();
    EXPECT_THAT(OpenWindows(), ElementsAre("Map"));
    navigator->BackTo<IPurse>();
    EXPECT_THAT(OpenWindows(), ElementsAre("Map"));

    Push<Shop>();
    Push<Question>();
    scope.Add(navigator->WindowClose.Connect([&](Window& window) {
        if (dynamic_cast<Question*>(&window)) Get<Shop>()->Close();
    }));
    navigator->BackTo<Shop>();
    EXPECT_THAT(OpenWindows(), ElementsAre("Map")) << "the target left by itself";
}

TEST_F(NavigationTest, TheBackKeyClosesOnlyWindowsThatAgree) {
    stack->PressBack();
    Push<Map>();
    Push<Question>();
    stack->PressBack();
    EXPECT_THAT(OpenWindows(), ElementsAre("Map"));
    stack->PressBack();
    EXPECT_THAT(OpenWindows(), ElementsAre("Map"));
}

TEST_F(NavigationTest, AHiddenWindowComesBackHoweverTheOneAboveCloses) {
    Push<Map>();
    auto lock = std::optional(navigator->Lock<Question>());
    scope.Start(Forget(navigator->ShowWindowAndHideCurrent<Shop>(1)));
    EXPECT_EQ(Get<Map>()->node.alpha, 1) << "the new one hasn't opened yet";
    lock.reset();
    navigator->CloseAll();
    Push<Map>();
    scope.Start(Forget(navigator->ShowWindowAndHideCurrent<Question>()));
    EXPECT_EQ(Get<Map>()->node.alpha, 0);
    Push<Tabs>();
    Get<Question>()->Close();
    EXPECT_EQ(Get<Map>()->node.alpha, 1);
}

TEST_F(NavigationTest, WindowsThatMayNotOpenWaitInLine) {
    auto nothing = std::optional(navigator->Lock());
    auto questions = std::optional(navigator->Lock<Question>());
    Open<Map>();
    Open<Shop>(1);
    Scope().Start(Forget(navigator->ShowWindow<Tabs>()));  // its caller doesn't live to see it
    Open<Question>();
    EXPECT_THAT(OpenWindows(), ElementsAre());
    nothing.reset();
    loop.Run(0.1f);
    EXPECT_THAT(OpenWindows(), ElementsAre()) << "those before it still wait";
    Open<Question>();
    EXPECT_THAT(OpenWindows(), ElementsAre("Question")) << "one that may open waits for nobody";
    questions.reset();
    loop.Run(0.1f);
    EXPECT_THAT(OpenWindows(), ElementsAre("Question"));
    for (auto* next : {"Map", "Shop", "Tabs", "Question"}) {
        navigator->Back();
        loop.Run(0.1f);
        EXPECT_THAT(OpenWindows(), ElementsAre(next));
    }
}

TEST_F(NavigationTest, WhoWaitsForAFreeScreenComesAfterWhatFollowsOnAWindowAndOneByOne) {
    auto showTwo = [](Navigator& navigator) -> Flow<> {
        co_await navigator.Show<Map>();
        co_await navigator.Show<Question>();
    };
    auto greetWith = [](Navigator& navigator, auto show) -> Flow<> {
        co_await navigator.AwaitAllWindowsClose();
        co_await show(navigator);
    };
    scope.Start(showTwo(*navigator));
    scope.Start(greetWith(*navigator, [](auto& navigator) { return navigator.template ShowWindow<Shop>(1); }));
    scope.Start(greetWith(*navigator, [](auto& navigator) { return navigator.template ShowWindow<Tabs>(); }));
    for (auto* next : {"Map", "Question", "Shop", "Tabs"}) {
        loop.Run(0.1f);
        EXPECT_THAT(OpenWindows(), ElementsAre(next));
        navigator->Back();
    }
}

TEST_F(NavigationTest, AWindowGivesItsResultAndIsFreedOnceNobodyHoldsIt) {
    std::string answer;
    auto ask = [](Navigator& navigator, std::string& answer) -> Flow<> {
        answer = co_await navigator.Show<Question>() ? "yes" : "no";
    };
    scope.Start(ask(*navigator, answer));
    loop.Run(0.1f);
    navigator->TryGetTopScreen<Question>()->result = true;
    navigator->Back();
    EXPECT_EQ(answer, "");
    EXPECT_THAT(Take(), testing::Not(testing::Contains("Question removed")));
    loop.Step();
    EXPECT_EQ(answer, "yes");
    loop.Run(0.2f);
    EXPECT_THAT(Take(), ElementsAre("Question removed"));

    auto held = navigator->Warmup<Question>();
    scope.Start(ask(*navigator, answer));
    loop.Run(0.1f);
    navigator->Back();
    loop.Step();
    EXPECT_EQ(answer, "no") << "the last answer is forgotten";
    loop.Run(0.2f);
    EXPECT_THAT(Take(), testing::Not(testing::Contains("Question removed")));
    held = nullptr;
    EXPECT_THAT(Take(), ElementsAre("Question removed"));
}

TEST_F(NavigationTest, EachCallerGetsTheResultOfItsOwnShowing) {
    Lines answers;
    auto ask = [](Navigator& navigator, Lines& answers) -> Flow<> {
        answers.push_back(co_await navigator.Show<Question>() ? "yes" : "no");
    };
    auto lock = navigator->Lock();
    scope.Start(ask(*navigator, answers));
    scope.Start(ask(*navigator, answers));
    lock.reset();
    loop.Run(0.1f);
    scope.Start(ask(*navigator, answers));  // joins the first one
    for (bool answer : {true, false}) {
        navigator->TryGetTopScreen<Question>()->result = answer;
        navigator->Back();
        loop.Run(0.1f);
    }
    EXPECT_THAT(answers, ElementsAre("yes", "yes", "no"));
}

TEST_F(NavigationTest, AWindowThatIsClosedAsItOpensIsGoneAndItsCallerGoesOn) {
    Push<Map>();
    const auto shy = scope.Start(navigator->Show<Shy>());
    scope.Add(navigator->WindowOpen.Connect([](Window& window) { window.Close(); }));
    Take();
    const auto closedByAnother = scope.Start(navigator->Show<Shop>(1));
    loop.Run(0.3f);
    EXPECT_TRUE(shy.IsOver());
    EXPECT_TRUE(closedByAnother.IsOver());
    EXPECT_FALSE(Get<Shy>()->node.Active());
    EXPECT_FALSE(Get<Shop>()->node.Active());
    EXPECT_THAT(Take(), ElementsAre("Shop created", "Map lost focus", "Shop gets 1", "Map has focus"));
}

TEST_F(NavigationTest, ALockAllowsAllThatDeriveFromWhatItNamesAndCallersLearnWhoOpened) {
    const auto lock = navigator->Lock<NotingWindow>();
    std::vector<bool> opened;
    auto open = [](Navigator& navigator, std::vector<bool>& opened) -> Flow<> {
        for (int i = 0; i < 2; ++i) opened.push_back((co_await navigator.ShowWindowIfNotOpen<Map>()).opened);
    };
    scope.Start(open(*navigator, opened));
    loop.Run(0.1f);
    EXPECT_THAT(opened, ElementsAre(true, false));
}

TEST_F(NavigationTest, OpenWindowsAreMadeAnewWithTheSameData) {
    Push<Map>();
    Open<Shop>(7);
    const auto old = Get<Shop>();
    Take();
    stack->Reload();
    EXPECT_THAT(OpenWindows(), ElementsAre("Shop", "Map"));
    EXPECT_THAT(Take(), testing::IsSupersetOf({"Shop created", "Shop gets 7", "Shop has focus"}));
    EXPECT_NE(Get<Shop>(), old);
}

}  // namespace
}  // namespace mapwright
