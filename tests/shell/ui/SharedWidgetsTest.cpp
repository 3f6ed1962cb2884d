#include "RealGame.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/draw/SoftwareRenderer.h"
#include "engine/nodes/Canvas.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Visuals.h"
#include "services/core/catalogues/ColorSettings.h"
#include "services/wrapper/LocalizationManager.h"
#include "shell/ui/Anchors.h"
#include "shell/ui/Badge.h"
#include "shell/ui/Countdown.h"
#include "shell/ui/CurrencyBar.h"
#include "shell/ui/GuideCanvas.h"
#include "shell/ui/RewardCell.h"
#include "shell/ui/ScreenUtils.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {
namespace {

struct SharedWidgets : testing::Test {
    Node& Build(std::string_view layout, Node* parent = nullptr) {
        return game.Get<Layouts>().Build(layout, parent ? *parent : game.Get<UiHierarchyProvider>().windowCanvas);
    }

    RealGame game;
    Scope scope;
};

TEST_F(SharedWidgets, ABadgeShowsOnlyWhenSomethingWaitsAndGrowsWithItsNumber) {
    auto& badge = Build("Styles/Badge", &Build("Styles/Button")).Get<Badge>();
    auto& count = badge.node.Find<Text>("Count");
    EXPECT_FALSE(badge.node.Active());
    badge.SetCount(1234);
    game.tester.Run(0.5f);
    EXPECT_EQ(count.text, "1234");
    EXPECT_GT(badge.node.Size().x, count.TextSize().x);
    badge.SetCount(0);
    EXPECT_FALSE(badge.node.Active());
    badge.SetActive(true);
    game.tester.Run(0.5f);
    EXPECT_TRUE(badge.node.Active());
    EXPECT_EQ(badge.node.Size().x, badge.node.Size().y);
}

TEST_F(SharedWidgets, AnAnchorIsFoundOnlyWhileItIsShown) {
    auto& anchors = game.Get<Anchors>();
    auto &older = Build("Styles/Button"), &newer = Build("Styles/Button");
    scope.Add(anchors.Add("buy", older));
    scope.Add(anchors.Add("buy", newer));
    EXPECT_EQ(anchors.Find("buy").Get(), &newer);
    newer.SetActive(false);
    EXPECT_EQ(anchors.Find("buy").Get(), &older);
    newer.Remove();
    game.tester.Run(0.1f);
    EXPECT_EQ(anchors.Find("buy").Get(), &older);
    scope.End();
    EXPECT_FALSE(anchors.Find("buy"));
}

TEST_F(SharedWidgets, TheWaitForAnAnchorEndsWhetherOrNotItComes) {
    auto& anchors = game.Get<Anchors>();
    std::vector<Node*> found;
    const auto await = [](Anchors& places, std::string name, auto& list) -> Flow<> {
        list.push_back((co_await places.Await(name)).Get());
    };
    scope.Start(await(anchors, "late", found));
    scope.Start(await(anchors, "never", found));
    game.tester.Run(1);
    auto& late = Build("Styles/Button");
    scope.Add(anchors.Add("late", late));
    game.tester.Run(0.1f);
    EXPECT_EQ(found, (std::vector{&late}));
    Log::Capture log;
    game.tester.Run(2);
    EXPECT_EQ(found, (std::vector<Node*>{&late, nullptr}));
    EXPECT_TRUE(log.Contains("never"));
}

TEST_F(SharedWidgets, EachListenerHasSecondsOfItsOwnAndAllShareTheClock) {
    auto& ticks = game.Get<IntervalTickService>();
    auto& loop = game.application.loop;
    const auto start = loop.StepCount();
    std::vector<std::int64_t> steps;
    auto note = [&] { steps.push_back(loop.StepCount() - start); };
    scope.Add(ticks.SecondTicks(note));
    game.tester.Run(0.5f);
    scope.Add(ticks.SecondTicks(note));
    MoveClocks(3600);
    game.tester.Run(1.5f);
    EXPECT_EQ(steps, (std::vector<std::int64_t>{60, 90, 120}));

    int clockTicks = 0;
    scope.Add(ticks.ClockTicked.Connect([&] { ++clockTicks; }));
    game.tester.Run(3);
    EXPECT_EQ(clockTicks, 3);
}

TEST_F(SharedWidgets, ACountdownIsAlwaysRightAndRunsOutOnce) {
    auto& timer = Build("Styles/Timer").Get<Countdown>();
    auto& text = timer.node.Find<Text>("Time").text;
    int ranOut = 0;
    scope.Add(timer.RanOut.Connect([&] { ++ranOut; }));
    timer.SetEndTime(game.Get<TimeService>().GetCurrentTimeStamp() + 7500);
    EXPECT_EQ(text, "2h 5m");

    game.application.SetPaused(true);
    MoveClocks(3600);
    game.application.SetPaused(false);
    game.application.loop.Step();
    EXPECT_TRUE(text.starts_with("1h ")) << text;

    timer.node.SetActive(false);
    MoveClocks(static_cast<double>(timer.SecondsLeft() - 2));
    timer.node.SetActive(true);
    EXPECT_EQ(text, "2s");
    game.tester.Run(1);
    EXPECT_EQ(ranOut, 0);
    game.tester.Run(1);
    EXPECT_EQ(ranOut, 1);
    game.tester.Run(3);
    EXPECT_EQ(ranOut, 1);
    EXPECT_EQ(text, "0s");
}

TEST_F(SharedWidgets, ACountdownFollowsTheLanguageInsideASentenceToo) {
    auto& timer = Build("Styles/Timer").Get<Countdown>();
    auto& text = timer.node.Find<Text>("Time");
    text.SetKey("item_upgrade_popup_lvl_infinite");
    timer.SetEndTime(game.Get<TimeService>().GetCurrentTimeStamp() + 42);
    EXPECT_EQ(text.text, "Level 42s");
    game.Get<LocalizationManager>().OverrideSystemLanguage(SystemLanguage::Ukrainian);
    EXPECT_TRUE(text.text.find("42\u202Fс") != text.text.npos) << text.text;
}

TEST_F(SharedWidgets, ACurrencyBarFollowsTheLanguage) {
    auto& wallet = game.Get<WalletService>();
    wallet.Accrue(PriceAward{wallet.Coin().Resource(), 12'300}, "test");
    auto& amount = game.application.stage.Root().FindBelow<CurrencyBar>()->node.Find<Text>("Amount").text;
    EXPECT_EQ(amount, "12.3K");
    game.Get<LocalizationManager>().OverrideSystemLanguage(SystemLanguage::Ukrainian);
    EXPECT_EQ(amount, "12,3K");
}

TEST(ScreenUtils, ATabletIsKnownByItsShapeOrItsSize) {
    EXPECT_TRUE(ScreenUtils::IsTablet({1536, 2048}));
    EXPECT_TRUE(ScreenUtils::IsTablet({1200, 1920}, 7.8f));
    EXPECT_FALSE(ScreenUtils::IsTablet({1200, 1920}, 7.7f));
    EXPECT_FALSE(ScreenUtils::IsTablet({1200, 1920})) << "an unknown size says nothing";
}

TEST_F(SharedWidgets, ARewardCellKeepsNothingOfItsLastReward) {
    auto& cell = Build("Styles/Reward").Get<RewardCell>();
    auto& frame = cell.node.Find<Shape>("Frame");
    cell.Set({RewardCategory::Card, CardSubtype::RandomItem, 3, "Assets/Pictures/Cards/epic.svg", "", Rarity::Epic});
    EXPECT_TRUE(frame.node.Active());
    EXPECT_EQ(frame.style.border, ColorSettings::GetRarityHeaderColor(Rarity::Epic));
    cell.Set({.amount = 12'345, .icon = "Assets/Pictures/Resources/coin.svg"});
    EXPECT_FALSE(frame.node.Active());
    EXPECT_FALSE(game.tester.CanSee("QuestionMark"));
    EXPECT_EQ(cell.node.Find<Text>("Amount").text, "12.3K");
}

struct Blackout : SharedWidgets {
    Blackout() {
        other.place.position = {0, -400};
        for (auto* button : {&target, &other})
            scope.Add(button->Get<Button>().Clicked.Connect([this, button] { clicked = button; }));
    }
    bool TakesTap(Node& button) {
        clicked = nullptr;
        game.tester.Run(0.5f);
        game.tester.Tap(button.StageBounds().Center());
        return clicked == &button;
    }

    GuideCanvas& guideCanvas = game.Get<GuideCanvas>();
    DarkCover& cover = game.Get<UiHierarchyProvider>().root.Find<DarkCover>("TutorialBlackout");
    Node &target = Build("Styles/Button"), &other = Build("Styles/Button");
    Node* clicked = nullptr;
};

TEST_F(Blackout, OnlyTheHoleTakesTouchesWhereverItGoes) {
    auto blackout = guideCanvas.SetBlackoutActive(target);
    EXPECT_TRUE(TakesTap(target));
    EXPECT_FALSE(TakesTap(other));
    target.place.position = {100, 500};
    EXPECT_TRUE(TakesTap(target));

    blackout = guideCanvas.SetBlackoutActive(other);
    EXPECT_FALSE(TakesTap(target));
    EXPECT_TRUE(TakesTap(other));

    CanvasLock lock(game.application.stage);
    game.application.loop.Step();
    const Rect hole = other.StageBounds();
    EXPECT_EQ(game.application.stage.HitTest(hole.Center()), nullptr);  // the map gets it
    EXPECT_EQ(game.application.stage.HitTest({hole.x + 2, hole.y + 2}), &cover.node) << "its corners are round";
}

TEST_F(Blackout, ItNeverOutlastsItsHolderOrItsTarget) {
    auto blackout = guideCanvas.SetBlackoutActive(target);
    blackout.End();
    EXPECT_TRUE(TakesTap(other));
    blackout = guideCanvas.SetBlackoutActive(target, {.blocksTouches = false});
    EXPECT_TRUE(TakesTap(other));
    EXPECT_TRUE(cover.node.Active());
    blackout = guideCanvas.SetBlackoutActive(target, {.withAnimation = true});
    target.Remove();
    EXPECT_TRUE(TakesTap(other));
    EXPECT_FALSE(cover.node.Active());
}

TEST_F(Blackout, TheNextOneWaitsUntilTheLastHasFaded) {
    auto first = guideCanvas.SetBlackoutActive(target, {.withAnimation = true});
    EXPECT_EQ(cover.node.alpha, 0);
    game.tester.Run(0.3f);
    first.End();
    auto second = guideCanvas.SetBlackoutActive(other);
    game.tester.Run(0.2f);
    EXPECT_LT(cover.node.alpha, 0.5f);
    game.tester.Run(0.2f);
    EXPECT_EQ(cover.node.alpha, 1);
    EXPECT_TRUE(TakesTap(other));
    EXPECT_FALSE(TakesTap(target));
}

TEST_F(Blackout, TheDarknessHasNoSeams) {
    auto blackout = guideCanvas.SetBlackoutActive(target);
    game.application.loop.Step();
    auto& application = game.application;
    SoftwareRenderer renderer;
    renderer.Resize(1080, 1920);
    for (Vec2 center : {Vec2{540, 960}, Vec2{10.3f, 1900.5f}, Vec2{-9000, 30'000}}) {
        const Vec2 corner = cover.node.LocalPoint(center - Vec2{100, 100});
        cover.hole = {{corner.x, corner.y, 200, 200}, 100};
        application.painter.Begin({1080, 1920}, 1);
        application.painter.SetTransform(cover.node.ToStage());
        cover.Draw(application.painter);
        renderer.Draw(application.painter.List(), application.atlas, {});
        std::set<std::uint32_t> inside, outside;
        for (int y = 0; y < 1920; ++y)
            for (int x = 0; x < 1080; ++x) {
                const float distance = (Vec2(x, 1920 - y) - center).Length();
                if (distance < 100 || distance > 130)
                    (distance < 100 ? inside : outside).insert(renderer.Pixels()[y * renderer.RowBytes() / 4 + x]);
            }
        inside.erase(0xFFFFFFFF);
        EXPECT_TRUE(inside.empty());
        EXPECT_EQ(outside.size(), 1);
        EXPECT_FALSE(outside.contains(0xFFFFFFFF));
    }
}

}  // namespace
}  // namespace mapwright
