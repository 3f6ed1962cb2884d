#include "RealGame.h"
#include "engine/base/Log.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Visuals.h"
#include "shell/ui/Anchors.h"
#include "shell/ui/Badge.h"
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
    auto await = [&](std::string name) -> Flow<> { found.push_back((co_await anchors.Await(name)).Get()); };
    scope.Start(await("late"));
    scope.Start(await("never"));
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

}  // namespace
}  // namespace mapwright
