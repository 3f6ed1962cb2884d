#include <gmock/gmock.h>

#include "RealGame.h"
#include "services/core/ids/ResourceIds.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/HandHintService.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

using namespace Constants::UserResource;

std::vector<Node*> ActiveIn(Node& layer) {
    std::vector<Node*> active;
    for (auto& child : layer.Children())
        if (child->Active()) active.push_back(child.get());
    return active;
}

MATCHER_P(IsAt, point, fmt::format("is at {}, {}", point.x, point.y)) {
    *result_listener << arg.x << ", " << arg.y;
    return (arg - point).Length() < 1;
}

TEST(FlightsTest, IconsScatterFlyToTheirBarAndAreUsedAgain) {
    RealGame game;
    auto& flights = game.Get<FlyResourceController>();
    auto& layer = game.Get<UiHierarchyProvider>().iconFlyResourceContainer;
    const Node& coin = game.tester.Find("Bars/Coin/Icon");
    const Vec2 from{500, 600}, bar = coin.StageBounds().Center();

    flights.FlyFrom(from, COIN);
    flights.FlyFrom(from, COIN, 0);
    flights.FlyFrom(from, "nothing that anybody knows");
    EXPECT_TRUE(ActiveIn(layer).empty());
    game.tester.Run(0.2f);
    const auto icons = ActiveIn(layer);
    ASSERT_EQ(icons.size(), 7u);
    EXPECT_GT(icons.front()->place.scale.x, 0.5f);
    EXPECT_EQ(icons.back()->place.scale.x, 0);
    EXPECT_LE(Dot(icons.front()->StagePoint() - from, bar - from), 1);

    game.tester.Run(0.85f);
    EXPECT_TRUE(icons.back()->Active());
    game.tester.Run(0.15f);
    EXPECT_TRUE(ActiveIn(layer).empty());
    EXPECT_THAT(icons.back()->StagePoint(), IsAt(bar));
    EXPECT_GT(coin.drawnScale, 1) << "the purse answers";

    const auto made = layer.Children().size();
    flights.Fly(from, from, CRYSTAL, 1);
    flights.FlyPicture(from, bar, "Assets/Pictures/Icons/star.svg");
    game.tester.Run(0.3f);
    EXPECT_EQ(coin.drawnScale, 1);
    EXPECT_EQ(ActiveIn(layer).size(), 8u);
    EXPECT_EQ(layer.Children().size(), made + 1);
    EXPECT_THAT(ActiveIn(layer).front()->StagePoint(), IsAt(from));
}

TEST(FlightsTest, ACardFliesWithItsPictureOnItsFace) {
    RealGame game;
    const auto card = std::ranges::find(AllKnownResources(), ResourceKind::ItemCard, &KnownResource::kind)->id;
    auto& flights = game.Get<FlyResourceController>();
    flights.Fly({500, 600}, {}, card, 2);
    flights.Fly({500, 600}, {}, Constants::RandomItem::ITEM_RARE);
    const auto icons = ActiveIn(game.Get<UiHierarchyProvider>().iconWithBackgroundFlyResourceContainer);
    ASSERT_EQ(icons.size(), 2u);
    EXPECT_THAT(icons[0]->Get<Image>().picture.Address(), testing::HasSubstr("Cards/"));
    EXPECT_TRUE(icons[0]->Find<Image>("Icon").picture);
}

TEST(FlightsTest, ATokenOfTheCallerIsRemovedWhenItArrives) {
    RealGame game;
    Handle<Node> token = game.Get<UiHierarchyProvider>().hud.AddChild("Token");
    auto flight = game.Get<FlyResourceController>().FlyFromWithCustomFlyResource(*token, COIN, {500, 600});
    game.tester.Run(0.6f);
    EXPECT_TRUE(token && !flight.IsOver());
    game.tester.Run(0.15f);
    EXPECT_TRUE(!token && flight.IsOver());
}

TEST(HandsTest, TapHandsFollowTheirTargetsAndGoWithTheirOwnerOrTheNextTouch) {
    RealGame game;
    auto& hands = game.Get<HandHintService>();
    auto& target = game.Get<UiHierarchyProvider>().hud.AddChild("Target");
    const Hex hex(0, 0);
    auto onHex = hands.ShowTapHandOnHex(hex);
    auto onNode = hands.ShowTapHandOnScreen(target);
    const auto once = hands.ShowTapHandOnScreen(Vec2{300, 300}, {.destroyOnTap = true}).Release();
    game.tester.Run(1);
    EXPECT_THAT(once->StagePoint(), IsAt(Vec2{300, 300}));

    const auto before = game.PointOf(hex);
    target.SetStagePoint({200, 900});
    game.tester.Pinch({540, 500}, 1.5f);
    EXPECT_FALSE(once);
    EXPECT_NE(game.PointOf(hex), before);
    EXPECT_THAT(onHex.View()->StagePoint(), IsAt(game.PointOf(hex)));
    target.Remove();
    game.tester.Run(0.1f);
    EXPECT_THAT(onNode.View()->StagePoint(), IsAt(Vec2{200, 900}));

    onNode = {};
    onHex = {};
    EXPECT_FALSE(game.tester.CanSee("TapHand"));
}

TEST(HandsTest, DragsRepeatWithASecondsRestBetweenThem) {
    RealGame game;
    auto& hands = game.Get<HandHintService>();
    const Vec2 from{200, 400}, to{800, 1000};
    auto drag = hands.ShowDragHand(from, to);
    auto stroke = hands.ShowConnectionHand(Hex(0, 0), Hex(1, 0));
    auto &dragging = *drag.View(), &drawing = *stroke.View();
    game.tester.Run(0.98f);
    EXPECT_THAT(dragging.StagePoint(), IsAt(from));
    EXPECT_NEAR(dragging.place.scale.x, 0.8f, 0.01f);
    EXPECT_THAT(drawing.StagePoint(), IsAt(game.PointOf(Hex(1, 0))));
    game.tester.Run(1);
    EXPECT_THAT(dragging.StagePoint(), IsAt(to));
    EXPECT_TRUE(dragging.Active() && !drawing.Active());
    game.tester.Run(0.9f);
    EXPECT_TRUE(!dragging.Active() && drawing.Active());
    game.tester.Run(0.2f);
    EXPECT_TRUE(dragging.Active());
    EXPECT_THAT(dragging.StagePoint(), IsAt(from));
    drag = {};
    game.tester.Run(4);
}

}  // namespace
}  // namespace mapwright
