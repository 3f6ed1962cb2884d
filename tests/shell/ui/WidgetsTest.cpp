#include <gmock/gmock.h>

#include "HeadlessApplication.h"
#include "engine/run/Tester.h"
#include "engine/widgets/Visuals.h"
#include "shell/ui/EventRuleWindowAnimation.h"
#include "shell/ui/RewardCell.h"
#include "shell/ui/RewardItemIcon.h"
#include "shell/ui/UiExtensions.h"

namespace mapwright {
namespace {

class WidgetsTest : public testing::Test {
protected:
    Node& Add() {
        auto& node = application.stage.Root().AddChild();
        node.place.size = {100, 100};
        return node;
    }
    HeadlessApplication application;
    Tester tester{application};
    Scope scope;
};

TEST_F(WidgetsTest, RowsOfARuleWindowComeOneAfterAnotherAndTheCloseButtonWithTheLast) {
    auto &first = Add(), &second = Add(), &last = Add(), &close = Add();
    EventRuleWindowAnimation animation;
    animation.StartShowAnimation({&first, &second, &last}, close);
    tester.Run(0.5f);
    EXPECT_EQ(first.alpha, 1);
    tester.Run(0.49f);
    EXPECT_EQ(second.alpha, 0);
    tester.Run(1);
    EXPECT_EQ(last.alpha, 0);
    EXPECT_EQ(close.place.scale, Vec2());
    tester.Run(0.55f);
    EXPECT_EQ(last.alpha, 1);
    EXPECT_EQ(close.place.scale, (Vec2{1, 1}));
    EXPECT_FALSE(animation.AnimationSequence.IsPlaying());

    animation.StartShowAnimation({&first, &second}, close);
    animation.Complete();
    EXPECT_EQ(second.alpha, 1);
    EXPECT_EQ(second.contentShift, Vec2());
    EXPECT_EQ(close.place.scale, (Vec2{1, 1}));
}

TEST_F(WidgetsTest, AFingerMustComeDownAnewAndBeLifted) {
    application.input.Press(1, {10, 10});
    tester.Run(0.1f);
    auto tap = scope.Start(AwaitScreenTap(application.input));
    auto both = scope.Start(AwaitScreenDownAndUp(application.input));
    application.input.Release(1);
    tester.Run(0.1f);
    EXPECT_FALSE(tap.IsOver());
    application.input.Press(1, {10, 10});
    tester.Run(0.1f);
    EXPECT_TRUE(tap.IsOver());
    EXPECT_FALSE(both.IsOver());
    application.input.Release(1);
    tester.Run(0.1f);
    EXPECT_TRUE(both.IsOver());
}

TEST_F(WidgetsTest, ABounceComesToRestWhenItIsCompleted) {
    auto& node = Add();
    auto bounce = CreateBounceAnimation(node, 1.1f);
    tester.Run(10.3f);
    EXPECT_NE(node.place.scale.x, 1);
    bounce.Complete();
    tester.Run(0.5f);
    EXPECT_EQ(node.place.scale, (Vec2{1, 1}));
}

TEST_F(WidgetsTest, RewardsShowWhatIsKnownOfThem) {
    application.layouts.Register<RewardCell>();
    application.layouts.Register<RewardItemIcon>();
    auto& reward = application.layouts.Build("Styles/Reward", application.stage.Root());
    auto& icon = reward.Get<RewardItemIcon>();
    const std::string card = "Assets/Pictures/Icons/card.svg", coin = "Assets/Pictures/Resources/coin.svg";
    auto shown = [&] {
        auto& content = reward.Find<Image>("Content");
        auto& mark = reward.Find<Text>("QuestionMark");
        return reward.Find<Image>("Reward").picture.Address() + (content.node.Active() ? " with content" : "") +
               (mark.node.Active() ? " " + mark.text : "");
    };
    using enum CardSubtype;
    icon.SetVisuals({.category = RewardCategory::Resource, .icon = coin});
    EXPECT_EQ(shown(), coin);
    icon.SetVisuals({.category = RewardCategory::Card, .subtype = Item, .cardIcon = card, .icon = coin});
    EXPECT_EQ(shown(), card + " with content");
    icon.SetVisuals({.category = RewardCategory::Card, .subtype = RandomItem, .cardIcon = card, .icon = coin});
    EXPECT_EQ(shown(), card + " ?");
    icon.SetVisuals({.category = RewardCategory::Card, .subtype = AdvisorHubRandom, .cardIcon = card, .icon = coin});
    EXPECT_EQ(shown(), card + " <sprite name=advisor_random>");
}

}  // namespace
}  // namespace mapwright
