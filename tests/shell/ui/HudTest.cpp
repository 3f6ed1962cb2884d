#include <gmock/gmock.h>

#include "RealGame.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

struct Post {
    Post() = default;
    bool isOpen = false, isUsable = true;
    int letters = 0, visits = 0, asked = 0;
    Event<> Left;

    Flow<int> Visit() {
        ++visits;
        co_await Left.Next();
        co_return letters;
    }
};

bool Overlap(Rect a, Rect b) {
    const auto way = a.Center() - b.Center();
    return 2 * std::abs(way.x) < a.width + b.width && 2 * std::abs(way.y) < a.height + b.height;
}

constexpr std::string_view button = "HudButton";

TEST(HudTest, ARowFollowsItsRulesAndDropsClicksWhileItsFlowRuns) {
    RealGame game{[](Container& scene) {
        scene.Bind<Post>();
        AddHudRow(scene, {.layout = "HudButton",
                          .side = HudSide::Bottom,
                          .shown = [](Post& post) { return ++post.asked, post.isOpen; },
                          .usable = [](const Post& post) { return post.isUsable; },
                          .badge = [](Post& post) { return post.letters; },
                          .click = [](Post& post, Navigator&) { return post.Visit(); }});
    }};
    auto& [application, tester] = game;
    auto& post = game.Get<Post>();
    post.asked = 0;
    tester.Run(1);
    EXPECT_EQ(post.asked, 60);
    EXPECT_FALSE(tester.CanSee("BottomBar"));
    EXPECT_FALSE(game.Get<Anchors>().Find(button));

    post.isOpen = true;
    application.loop.Step();
    EXPECT_EQ(game.Get<Anchors>().Find(button).Get(), &tester.Find(button));
    EXPECT_FALSE(tester.CanSee("Badge"));
    post.letters = 12;
    tester.Tap(button);
    tester.Tap(button);
    EXPECT_EQ(post.visits, 1);
    EXPECT_EQ(tester.Find("Badge/Count").Get<Text>().text, "12");

    post.Left.Raise();
    post.isUsable = false;
    application.loop.Step();
    tester.Tap(button);
    EXPECT_EQ(post.visits, 1);
    EXPECT_FALSE(tester.CanSee("Badge") || tester.CanSee("HudButton/Label"));
    post.isUsable = true;
    application.loop.Step();
    tester.Tap(button);
    EXPECT_EQ(post.visits, 2);
    EXPECT_TRUE(tester.CanSee("Badge") && tester.CanSee("HudButton/Label"));
}

TEST(HudTest, RowsStandInTheirOrderInsideTheSafeAreaAndApart) {
    std::vector<int> clicked;
    auto fill = [&](Container& scene) {
        for (auto side : {HudSide::Top, HudSide::Left, HudSide::Right, HudSide::Bottom})
            for (int order : {3, 1, 4, 2, 0})
                AddHudRow(scene, {.layout = "HudButton", .side = side, .order = order, .click = [&clicked, order] {
                                      clicked.push_back(order);
                                  }});
    };
    RealGame game{fill};
    const Rect safe{0, 60, 1080, 1760};
    game.application.stage.SetScreen({1080, 1920}, safe);
    game.tester.Run(0.5f);
    std::vector<Rect> taken{game.tester.Find("Bars").StageBounds()};
    for (auto* side : {"TopRow", "LeftColumn", "RightColumn", "BottomBar"}) {
        clicked.clear();
        for (int i = 0; i < 5; ++i) {
            const auto name = fmt::format("{}/HudButton[{}]", side, i);
            game.tester.Tap(name);
            const auto own = game.tester.Find(name).StageBounds();
            EXPECT_TRUE(safe.Contains({own.x, own.y}) && safe.Contains({own.x + own.width, own.y + own.height}))
                << name;
            for (auto& other : taken) EXPECT_FALSE(Overlap(own, other)) << name;
            taken.push_back(own);
        }
        EXPECT_THAT(clicked, testing::ElementsAre(0, 1, 2, 3, 4)) << side;
    }
}

}  // namespace
}  // namespace mapwright
