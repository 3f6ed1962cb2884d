#include "features/guides/LessonHands.h"

#include "engine/nodes/Stage.h"
#include "engine/widgets/Layouts.h"
#include "world/connections/DragCamera.h"
#include "world/connections/MapConnectionSettings.h"

namespace mapwright {

Hand LessonHands::ShowTapHand(Handle<Node> target, const TapHandOptions& options) {
    const auto at = options.at ? options.at : target;
    if (!at) return {};
    auto hand = services_.hands.ShowTapHandOnScreen(*at, {.isMirrored = options.isMirrored});
    const Handle view(*hand.View());
    view->place.rotation = options.zRotation;
    if (options.isFlipped) view->place.scale.y = -1;
    return Remember(std::move(hand), Gesture::Tap, [view] { return view->StagePoint(); });
}

Hand LessonHands::ShowTapHand(Hex hex) {
    const auto point = [this, hex] { return services_.hands.PointOf(hex); };
    return Remember(services_.hands.ShowTapHandOnScreen(point), Gesture::Tap, point);
}

Hand LessonHands::ShowTapHandOnHex(Hex hex) {
    return Remember(services_.hands.ShowTapHandOnHex(hex), Gesture::Tap,
                    [this, hex] { return services_.hands.PointOf(hex); });
}

// Lines hang above the ground, so the hand points higher than the hex.
Hand LessonHands::ShowTapHandOnLine(Hex crossed) {
    const auto point = [this, crossed] {
        Vec3 place = hexLayout.HexToPixel3(crossed);
        place.y = mapConnectionSettings.height;
        return services_.camera.MainCamera().WorldToScreen(place).point;
    };
    return Remember(services_.hands.ShowTapHandOnScreen(point), Gesture::Tap, point);
}

Hand LessonHands::ConnectHand(std::function<Vec2()> from, std::function<Vec2()> to, float seconds, Ease ease) {
    auto& view = services_.interface.root.GetStage().layouts.Build("ConnectHand", services_.interface.guideCanvas);
    const auto sweep = [&view, from, to](float part) { view.SetStagePoint(Lerp(from(), to(), part)); };
    Animate(view, sweep, 0, 1, seconds, {.ease = ease, .cycles = TweenSettings::endless});
    sweep(0);
    return Remember(Hand(view), Gesture::Drag, from, to);
}

Hand LessonHands::ShowConnectionHand(Hex from, Hex to) {
    return Remember(
        services_.hands.ShowConnectionHand(from, to), Gesture::Drag,
        [=, this] { return services_.hands.PointOf(from); }, [=, this] { return services_.hands.PointOf(to); });
}

Hand LessonHands::ShowDragHand(Handle<Node> from, Handle<Node> to) {
    const auto pointOf = [](Handle<Node> node) { return [node] { return node ? node->StagePoint() : Vec2(); }; };
    return Remember(services_.hands.ShowDragHand(pointOf(from), pointOf(to)), Gesture::Drag, pointOf(from),
                    pointOf(to));
}

Hand LessonHands::ShowScaleUpHand() {
    return Remember(services_.hands.ShowScaleUpHand(), Gesture::Pinch,
                    [this] { return services_.camera.MainCamera().screen / 2; });
}

Hand LessonHands::Remember(Hand hand, Gesture gesture, std::function<Vec2()> from, std::function<Vec2()> to) {
    std::erase_if(pointings_, [](auto& pointing) { return !pointing.hand; });
    pointings_.push_back({*hand.View(), gesture, from, to ? to : from});
    return hand;
}

std::optional<GuideHand> LessonHands::ShownHand() const {
    for (auto& pointing : pointings_ | std::views::reverse)
        if (pointing.hand) return GuideHand{pointing.gesture, pointing.from(), pointing.to()};
    return std::nullopt;
}

}  // namespace mapwright
