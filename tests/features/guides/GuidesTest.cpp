#include <gmock/gmock.h>

#include "RealGame.h"
#include "debug/FollowGuide.h"
#include "engine/base/Log.h"
#include "engine/widgets/Layouts.h"
#include "features/guides/GuideManager.h"
#include "features/guides/Lesson.h"
#include "services/wrapper/AnalyticsManager.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/GenericMessageWindow.h"
#include "shell/ui/Hud.h"
#include "world/connections/ConnectionsService.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/economy/WalletService.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using Lines = std::vector<std::string>;

constexpr Hex forest{4, 8}, city{6, 8}, closedHex{5, 7}, sawmill{6, 6};

// Guides "A" to "D" that lock everything until their bell rings. "A" and "B" are those of the first level.
class GuideManagerTest : public testing::Test {
protected:
    static Flow<> LockAll(Lesson& lesson, Event<>& bell) {
        const auto windows = lesson.LockNavigationStep<>();
        const auto camera = lesson.LockCameraMove();
        const auto map = lesson.LockMapInput(MapUserInput::nowhere);
        const auto popups = lesson.LockPopupsStep();
        co_await bell.Next();
    }

    void Install(Container& scene) {
        scene.Keep(LevelGuideSettings{{{"Level 1_2", {"A", "B"}}}, {"C", "D"}});
        for (auto* name : {"A", "B", "C", "D"})
            AddGuide(scene, {.name = name,
                             .invoker = name,
                             .triggers = [=, this] { return Triggers(due[name]); },
                             .isGuideAllowed = [=, this] { return allowed.contains(name); },
                             .script = [this](Lesson& lesson) { return LockAll(lesson, bell); },
                             .onStart = [=, this] { lines.push_back(fmt::format("{} begins", name)); },
                             .onEnd = [=, this] { lines.push_back(fmt::format("{} ends", name)); }});
        AddStep(scene, Phase::StartLogic, anywhere, [this](GuideStatus& guides, Scope& scope) {
            for (auto [event, what] : {std::pair(&guides.OnGuideCompleted, "completed"),
                                       {&guides.OnGuideSkipped, "skipped"},
                                       {&guides.OnGuideCanceled, "cancelled"}})
                scope.Add(event->Connect([=, this](auto name) { lines.push_back(fmt::format("{} {}", name, what)); }));
        });
    }

    void Ask(std::initializer_list<std::string> names) {
        for (auto& name : names) allowed.insert(name), due[name].Raise();
    }
    bool IsAnythingLocked() {
        return !game.Get<DragCamera>().IsCameraMoveAvailable() || game.Get<MapUserInput>().AllowedDownHex() ||
               game.Get<PopupsController>().IsBlockedByTutorial;
    }
    GuideManager& Manager() { return game.Get<GuideManager>(); }
    GuideStatus& Status() { return game.Get<GuideStatus>(); }
    Lines Take() { return std::exchange(lines, {}); }

    std::map<std::string, Event<>> due;
    std::set<std::string> allowed;
    Event<> bell;
    Lines lines;
    RealGame game{[this](Container& scene) { Install(scene); }, {}, OnlyGuides({"A", "B", "C", "D"})};
};

TEST_F(GuideManagerTest, OneRunsAndTheOthersTakeTheirTurnsIfTheyStillMay) {
    due["A"].Raise();
    EXPECT_FALSE(Status().IsAnyGuideStarted()) << "it isn't allowed yet";
    Ask({"A", "C", "A", "D", "C", "B"});
    EXPECT_EQ(Status().Guide(), "A");
    allowed.erase("C");
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(IsAnythingLocked());
        bell.Raise();
    }
    EXPECT_THAT(Take(), ElementsAre("A begins", "A ends", "D begins", "A completed", "D ends", "B begins",
                                    "D completed", "B ends", "B completed"));
    EXPECT_FALSE(IsAnythingLocked() || Status().IsAnyGuideStarted() || Status().IsGuideComplete("C"));
    Ask({"A"});
    EXPECT_THAT(Take(), ElementsAre());
}

TEST_F(GuideManagerTest, ASkippedGuideIsCompleteAndACancelledOneMayComeAgain) {
    Ask({"A", "B"});
    EXPECT_FALSE(Manager().TryCancelGuide("B"));
    EXPECT_TRUE(Manager().TryCancelGuide("A"));
    EXPECT_TRUE(Manager().TrySkipGuide("B"));
    EXPECT_FALSE(Manager().TrySkipGuide("B"));
    EXPECT_TRUE(Manager().TrySkipGuide("C"));
    EXPECT_THAT(Take(),
                ElementsAre("A begins", "B begins", "A cancelled", "B ends", "B completed", "B skipped", "C skipped"));
    EXPECT_FALSE(IsAnythingLocked());

    EXPECT_TRUE(Manager().TryStartGuide("A"));
    Ask({"D"});
    game.application.commands.Run("skip_guides");
    EXPECT_THAT(Take(), ElementsAre("A begins", "A ends", "A completed", "A skipped", "D skipped"));
    EXPECT_FALSE(IsAnythingLocked() || Status().IsAnyGuideStarted());
}

TEST_F(GuideManagerTest, ALevelsFinishCompletesItsGuidesAndStartsNoOtherBeforeTheNextLevel) {
    Ask({"A", "C"});
    game.Get<FinishLevelCommand>().ForceCompleteLevels(1);
    EXPECT_THAT(Take(), ElementsAre("A begins", "A ends", "A completed", "A skipped", "B skipped"));
    game.tester.Run(6);
    EXPECT_THAT(Take(), ElementsAre("C begins"));
    EXPECT_TRUE(Status().IsGuideComplete("A") && Status().IsGuideComplete("B"));
    EXPECT_TRUE(IsAnythingLocked());
    EXPECT_FLOAT_EQ(game.Get<DragCamera>().OrthographicSize(), 9) << "the camera has no intro during a guide";
}

TEST_F(GuideManagerTest, AScriptWaitsUntilTheLastWindowHasClosed) {
    Scope scope;
    auto& navigator = game.Get<Navigator>();
    scope.Start([](Navigator& navigator) -> Flow<> {
        for (int i = 0; i < 2; ++i) co_await navigator.Show<GenericMessageWindow>(GenericMessageWindow::Sample());
    }(navigator));
    Ask({"A"});
    for (int i = 0; i < 2; ++i) {
        game.tester.Run(1);
        EXPECT_TRUE(Status().IsAnyGuideStarted() && !IsAnythingLocked());
        EXPECT_FALSE(game.tester.CanSee("TapHand")) << "he may read first";
        game.tester.Run(5);
        EXPECT_TRUE(game.tester.CanSee("TapHand")) << "nothing in the window leads on while a lesson waits";
        game.tester.Tap("Body");
        game.tester.Run(4);
        EXPECT_FALSE(game.tester.CanSee("TapHand")) << "who uses the window is left in peace";
        game.tester.Tap("Close");
    }
    game.tester.Run(0.1f);
    EXPECT_TRUE(IsAnythingLocked());
}

// Tries every window. Those that hide their X until a reward is taken show no hand until then.
TEST_F(GuideManagerTest, WhereTheHandPointsAWindowCloses) {
    auto& commands = game.application.commands;
    auto& navigator = game.Get<Navigator>();
    std::istringstream windows(commands.Run("windows"));
    int shown = 0;
    for (std::string name; windows >> name;) {
        commands.Run("window " + name);
        Ask({"A"});
        game.tester.Run(7);
        if (game.tester.CanSee("TapHand")) {
            ++shown;
            game.tester.Tap(game.tester.Find("TapHand").StagePoint({}));
            game.tester.Run(1);
            EXPECT_TRUE(!navigator.CurrentScreen() || navigator.CurrentScreen()->Row().id != name) << name;
        }
        Manager().TryCancelGuide("A");
        navigator.CloseAll();
        game.tester.Run(0.5f);
    }
    EXPECT_GT(shown, 50);
}

// Has one guide, with a script from the test.
class LessonTest : public testing::Test {
protected:
    void Install(Container& scene) {
        scene.Keep(LevelGuideSettings());
        AddGuide(scene, {.name = "Trial", .title = "A trial", .script = [this](Lesson& l) { return script(l, game); }});
        AddStep(scene, Phase::StartLogic, anywhere, AddFollowGuide);
        AddHudRow(scene, {.layout = "HudButton", .click = [this] { ++clicks; }});
    }
    void Start(Flow<> (*given)(Lesson&, RealGame&)) {
        game.tester.Run(2);
        listening = game.Get<AnalyticsManager>().Sent.Connect([this](const AnalyticsCall& call) {
            if (call.operation == "trackTutorialStep") reports.push_back(call.Line());
        });
        script = given;
        ASSERT_TRUE(game.Get<GuideManager>().TryStartGuide("Trial"));
    }
    static auto Step(int number) { return testing::HasSubstr(fmt::format(R"("A trial","stepName":"{}")", number)); }
    bool IsOver() { return game.Get<GuideStatus>().IsGuideComplete("Trial"); }

    Flow<> (*script)(Lesson&, RealGame&) = nullptr;
    int clicks = 0;
    Lines reports;
    Connection listening;
    RealGame game{[this](Container& scene) { Install(scene); }, {}, OnlyGuides({"Trial"})};
};

TEST_F(LessonTest, WhoFollowsTheHandGetsThroughEveryKindOfStep) {
    Start([](Lesson& lesson, RealGame& game) -> Flow<> {
        const auto interface = lesson.LockUiStep();
        co_await lesson.ZoomTo({5, 8}, 6);
        {
            const auto camera = lesson.LockCameraMove();
            co_await lesson.OpenHex(city);
            co_await lesson.OpenHex({5, 8});
            game.Get<Buildings>().TryGetBuilding(forest)->connectable.maxOutTransfersCount = 1;
            co_await lesson.Connect(forest, city);
            co_await lesson.Tap("HudButton");
            co_await lesson.TapBuilding(forest);
        }
        game.Get<PopupsController>().CloseAll();
        {
            const auto hand = lesson.ShowTapHand(Hex(5, 8));
            co_await lesson.WaitForConnectionBroke();
        }
        const auto hand = lesson.ShowScaleUpHand();
        co_await lesson.WaitForCameraScale(10);
    });
    game.application.commands.Run("follow_guide");
    EXPECT_THAT(reports, ElementsAre(Step(1), Step(3), Step(4), Step(5), Step(6), Step(7), Step(8)))
        << "the city's hex was open already";
    EXPECT_EQ(clicks, 1);
    EXPECT_TRUE(IsOver());
    EXPECT_THAT(game.application.commands.State(), testing::HasSubstr(R"("guide":{})"));
}

TEST_F(LessonTest, OnlyWhatTheHandShowsAnswers) {
    Start([](Lesson& lesson, RealGame& game) -> Flow<> {
        game.Get<PopupsController>().ShowPopupForBuilding(*game.Get<Buildings>().TryGetBuilding(forest));
        {
            const auto interface = lesson.LockUiStep();
            co_await lesson.TapBuilding(city);
        }
        co_await lesson.Tap("HudButton");
    });
    auto& tester = game.tester;
    EXPECT_FALSE(game.Get<BuildingPopup>().Shown()) << "it may hide the city";
    EXPECT_THROW(tester.Tap("HudButton"), Commands::Error);
    tester.Tap(game.PointOf(closedHex));
    tester.Tap(game.PointOf(forest));
    EXPECT_THAT(reports, ElementsAre());
    tester.Tap(game.PointOf(city));
    tester.Run(0.1f);
    EXPECT_TRUE(tester.CanSee("TutorialBlackout"));
    tester.Tap(game.PointOf(closedHex));
    EXPECT_FALSE(game.Get<Map>().Find(closedHex)->open);
    tester.Tap("HudButton");
    EXPECT_TRUE(IsOver());
    EXPECT_FALSE(tester.CanSee("TutorialBlackout") || tester.CanSee("TapHand"));
}

TEST_F(LessonTest, MissingTargetsAndAFailureCostLogLinesAndHoldNobody) {
    Log::Capture log;
    Start([](Lesson& lesson, RealGame& game) -> Flow<> {
        const auto camera = lesson.LockCameraMove();
        EXPECT_FALSE(co_await lesson.OpenHex({90, 90}));
        EXPECT_FALSE(co_await lesson.Connect(forest, {90, 90}));
        EXPECT_FALSE(co_await lesson.TapBuilding(closedHex));
        const float before = game.Get<DragCamera>().MainCamera().position.x;
        co_await lesson.FollowCameraStep({90, 90});
        EXPECT_EQ(game.Get<DragCamera>().MainCamera().position.x, before);
        EXPECT_FALSE(co_await lesson.WaitForConnectionBroke());
        EXPECT_FALSE(co_await lesson.Tap("NoSuchButton"));
        EXPECT_FALSE(co_await lesson.Top<GenericMessageWindow>());
        const auto button = game.Get<Anchors>().Find("HudButton");
        button->Parent()->interactable = false;
        EXPECT_FALSE(co_await lesson.Tap(button));
        throw std::runtime_error("a broken script");
    });
    game.tester.Run(10);
    EXPECT_TRUE(IsOver());
    EXPECT_TRUE(game.Get<DragCamera>().IsCameraMoveAvailable());
    EXPECT_EQ(log.Take().size(), 9);
    EXPECT_THAT(reports, ElementsAre());
}

TEST_F(LessonTest, WhatThePlayerCanNeverDoHoldsThemNoLonger) {
    Log::Capture log;
    Start([](Lesson& lesson, RealGame& game) -> Flow<> {
        const auto camera = lesson.LockCameraMove();
        EXPECT_FALSE(co_await lesson.OpenHex(sawmill)) << "no open hex lies beside it";
        EXPECT_FALSE(co_await lesson.TapBuilding(sawmill)) << "it is closed";
        game.Get<OpenHexCommand>().OpenHexForFree(sawmill);
        EXPECT_FALSE(co_await lesson.Connect(forest, sawmill)) << "a closed hex is in the way";

        auto& wallet = game.Get<WalletService>();
        wallet.Withdraw({wallet.Coin().Resource(), wallet.Coin().Count()}, "test");
        EXPECT_FALSE(co_await lesson.OpenHex(closedHex)) << "he has no coins and earns none";
        EXPECT_FALSE(co_await lesson.WaitForUpgradeTap(forest));

        game.Get<OpenHexCommand>().OpenHexForFree(closedHex);
        EXPECT_FALSE(co_await lesson.Connect(sawmill, forest)) << "a forest has no use for logs";

        game.Get<DragCamera>().MoveCameraToHex(Hex(12, 7));
        EXPECT_FALSE(co_await lesson.TapBuilding(forest)) << "it is off the screen";
    });
    game.tester.Run(58);
    EXPECT_TRUE(IsOver());
    EXPECT_EQ(log.Take().size(), 7);
    EXPECT_THAT(reports, ElementsAre());
}

TEST_F(LessonTest, WhoIsStillEarningThePriceIsWaitedFor) {
    auto& wallet = game.Get<WalletService>();
    wallet.Withdraw({wallet.Coin().Resource(), wallet.Coin().Count()}, "test");
    Start([](Lesson& lesson, RealGame&) -> Flow<> {
        co_await lesson.OpenHex(closedHex);
        co_await lesson.WaitForLockOpened(2);
    });
    while (game.Get<OpenHexCommand>().Check(closedHex).IsRefused()) {
        game.tester.Run(10);
        wallet.Accrue(PriceAward{wallet.Coin().Resource(), 2}, "test");
    }
    game.tester.Tap(game.PointOf(closedHex));
    EXPECT_EQ(game.Get<TryUnlockSectorCommand>().TryUnlockSector(2, UnlockMode::Force), Refusal::None);
    EXPECT_THAT(reports, ElementsAre(Step(1), Step(2)));
}

TEST_F(LessonTest, PlayersWhoCanPayForTheNextSectorHaveAllTheTimeTheyWant) {
    auto& wallet = game.Get<WalletService>();
    wallet.Accrue(PriceAward{wallet.Coin().Resource(), 1'000'000}, "test");
    for (Hex hex : game.Get<Map>().GetHexesForSector(1))
        if (!game.Get<Map>().At(hex).open) game.Get<OpenHexCommand>().OpenHexForFree(hex);
    ASSERT_TRUE(game.Get<TryUnlockSectorCommand>().Check(2).IsDone());
    Start([](Lesson& lesson, RealGame&) -> Flow<> { co_await lesson.WaitForLockOpened(2); });
    game.tester.Run(30);
    EXPECT_FALSE(IsOver());
    EXPECT_TRUE(game.Get<TryUnlockSectorCommand>().TryUnlockSector(2).IsDone());
    EXPECT_THAT(reports, ElementsAre(Step(1)));
}

TEST_F(LessonTest, ATapKeepsUpWithAListThatIsFilledAnewAndLetsGoOfOneThatIsGone) {
    auto& list = game.Get<UiHierarchyProvider>().windowCanvas.AddChild("List");
    Scope anchors;
    const auto fill = [&](float y) -> Node& {
        auto& row = game.Get<Layouts>().Build("Styles/Button", list);
        row.place.position = {0, y};
        anchors.Add(game.Get<Anchors>().Add("ware", row));
        return row;
    };
    auto& first = fill(0);
    Start([](Lesson& lesson, RealGame&) -> Flow<> {
        EXPECT_TRUE(co_await lesson.Tap("ware"));
        EXPECT_FALSE(co_await lesson.Tap("ware"));
    });
    game.tester.Run(0.5f);
    first.Remove();
    auto& second = fill(400);
    game.tester.Run(4);
    game.tester.Tap(game.Get<Lesson>().ShownHand().value().from);
    EXPECT_THAT(reports, ElementsAre(Step(1)));

    Log::Capture log;
    second.SetActive(false);
    game.tester.Run(0.1f);
    EXPECT_FALSE(game.tester.CanSee("TutorialBlackout") || game.tester.CanSee("TapHand"));
    game.tester.Run(3);
    EXPECT_TRUE(IsOver() && log.Contains("ware"));
}

TEST_F(LessonTest, ATurnedHandStaysOnTheScreen) {
    auto& corner = game.Get<UiHierarchyProvider>().hud.AddChild("Corner");
    corner.SetStagePoint({60, 60});
    for (const float turn : {0.f, 90.f, 180.f, 270.f})
        for (const bool isFlipped : {false, true}) {
            const auto hand = game.Get<Lesson>().ShowTapHand(corner, {.zRotation = turn, .isFlipped = isFlipped});
            game.tester.Run(0.1f);
            const auto palm = hand.View()->Find("Finger").StageBounds().Center();
            EXPECT_TRUE(palm.x > 60 && palm.y > 60) << turn << " " << isFlipped;
        }
}

Flow<> UpgradeTheForest(Lesson& lesson, Anchors& anchors) {
    co_await lesson.TapBuilding(forest);
    const auto hand = lesson.ShowTapHand(co_await anchors.Await("upgrade_building_button"));
    co_await lesson.WaitForUpgradeTap(forest);
}

TEST(GuideTest, OneOfManyTriggersStartsItAndThePopupThatItClosesAtItsEndStaysClosed) {
    std::array<Event<int>, 3> cards;
    bool hasCard = false;
    RealGame game{[&](Container& scene) {
                      scene.Keep(LevelGuideSettings{{}, {"Upgrade"}});
                      AddGuide(scene, {.name = "Upgrade",
                                       .invoker = "Upgrade",
                                       .triggers =
                                           [&] {
                                               Triggers triggers;
                                               for (auto& card : cards) triggers.Add(card);
                                               return triggers;
                                           },
                                       .isGuideAllowed = [&] { return hasCard; },
                                       .script = UpgradeTheForest,
                                       .onEnd = [](PopupsController& popups) { popups.Hide(); }});
                      AddStep(scene, Phase::StartLogic, anywhere, AddFollowGuide);
                  },
                  {},
                  OnlyGuides({"Upgrade"})};
    game.tester.Run(2);
    hasCard = true;
    cards[2].Raise(1);
    game.application.commands.Run("follow_guide");
    EXPECT_EQ(game.Get<Buildings>().TryGetBuilding(forest)->level, 2);
    EXPECT_FALSE(game.Get<BuildingPopup>().Shown());
}

TEST_F(LessonTest, ASourceWithoutAFreeLineGetsOneAndAGiftComesOnce) {
    auto& buildings = game.Get<Buildings>();
    auto &source = *buildings.TryGetBuilding(forest), &other = *buildings.TryGetBuilding({6, 6});
    source.connectable.maxOutTransfersCount = 1;
    game.Get<ConnectionsService>().Create(source, other);
    const auto coins = game.Get<WalletService>().Coin().Count();
    Start([](Lesson& lesson, RealGame& game) -> Flow<> {
        bool isGiven = false;
        for (int i = 0; i < 2; ++i) lesson.GiveOnce(isGiven, {game.Get<WalletService>().Coin().Resource(), 75});
        co_await lesson.WaitForConnectionCreated(forest, city);
    });
    EXPECT_EQ(source.connectable.maxOutTransfersCount, 2);
    EXPECT_EQ(game.Get<WalletService>().Coin().Count(), coins + 75);
    game.Get<ConnectionsService>().Create(*buildings.TryGetBuilding(city), source);
    EXPECT_FALSE(IsOver()) << "that line runs the other way";
}

}  // namespace
}  // namespace mapwright
