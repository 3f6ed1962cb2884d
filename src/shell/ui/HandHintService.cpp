#include "shell/ui/HandHintService.h"

#include "engine/flow/Loop.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Layouts.h"
#include "shell/ui/SecondTaps.h"

namespace mapwright {
namespace {

constexpr int endless = TweenSettings::endless;

// Puts the fingertip on the point. The hand, mirrored or not, hangs below it and to one side; if the screen has no room
// for that, the hand comes from another side.
void PointAt(Node& hand, Vec2 point) {
    constexpr float length = 190, width = 150;
    hand.SetStagePoint(point);
    const auto safe = hand.GetStage().SafeArea();
    const auto beyondScreen = [&](Vec2 side) {
        const Vec2 wrist = hand.StagePoint({side.x * width, -side.y * length});
        return std::max({safe.x - wrist.x, wrist.x - safe.x - safe.width, 0.f}) +
               std::max({safe.y - wrist.y, wrist.y - safe.y - safe.height, 0.f});
    };
    hand.Find("Arm").place.scale = std::ranges::min({Vec2{1, 1}, {-1, 1}, {1, -1}, {-1, -1}}, {}, beyondScreen);
}

Flow<> Follow(Node& hand, std::function<std::optional<Vec2>()> findPoint) {
    while (auto point = findPoint()) {
        PointAt(hand, *point);
        co_await StepWait(StepPhase::Free, 1);  // after the camera and the layout, so that the hand never lags
    }
}

Hand Following(Hand hand, std::function<std::optional<Vec2>()> findPoint) {
    hand.View()->LifeScope().Start(Follow(*hand.View(), std::move(findPoint)));
    return hand;
}

void KeepTapping(Node& hand) {
    auto &finger = hand.Find("Finger"), &ring = hand.Find("Ring");
    const Vec2 lifted = finger.place.position;
    Sequence(endless)
        .Then(Animate(finger, finger.place.position, lifted, {}, 0.3f, {.ease = Ease::InQuad}))
        .With(Animate(finger, finger.place.scale, {1, 1}, {0.88f, 0.88f}, 0.3f, {.ease = Ease::InQuad}))
        .Then(Animate(ring, ring.place.scale, {0.2f, 0.2f}, {1, 1}, 0.6f))
        .With(Animate(ring, ring.alpha, 1, 0, 0.6f, {.ease = Ease::InQuad}))
        .At(0.42f, Animate(finger, finger.place.position, {}, lifted, 0.4f, {.ease = Ease::InOutSine}))
        .With(Animate(finger, finger.place.scale, {0.88f, 0.88f}, {1, 1}, 0.4f, {.ease = Ease::InOutSine}));
}

std::function<void()> Switch(Node& hand, bool isOn) {
    return [&hand, isOn] { hand.SetActive(isOn); };
}

}  // namespace

Hand& Hand::operator=(Hand&& other) noexcept {
    Hand taken(std::move(other));
    std::swap(view_, taken.view_);
    return *this;
}

Hand::~Hand() {
    if (view_) view_->Remove();
}

Hand HandHintService::ShowTapHandOnHex(FractionalHex hex, HandOptions options) {
    return Following(CreateTapHand(interface_.worldCanvas, options), [this, hex] { return PointOf(hex); });
}

Hand HandHintService::ShowTapHandOnScreen(Vec2 point, HandOptions options) {
    auto hand = CreateTapHand(interface_.guideCanvas, options);
    PointAt(*hand.View(), point);
    return hand;
}

Hand HandHintService::ShowTapHandOnScreen(const Node& target, HandOptions options) {
    return Following(CreateTapHand(interface_.guideCanvas, options), [target = Handle(target)] {
        return target ? std::optional(target->StageBounds().Center()) : std::nullopt;
    });
}

Hand HandHintService::ShowTapHandOnScreen(std::function<Vec2()> point, HandOptions options) {
    return Following(CreateTapHand(interface_.guideCanvas, options), std::move(point));
}

Hand HandHintService::ShowDragHand(Vec2 origin, Vec2 target, HandOptions options) {
    return ShowDragHand([origin] { return origin; }, [target] { return target; }, options);
}

Hand HandHintService::ShowDragHand(std::function<Vec2()> origin, std::function<Vec2()> target, HandOptions options) {
    auto hand = Build("ConnectHand", interface_.guideCanvas, options);
    auto& view = *hand.View();
    auto slide = [&view, origin, target](float part) { view.SetStagePoint(Lerp(origin(), target(), part)); };
    slide(0);
    const Vec2 scale = view.place.scale;
    Sequence(endless)
        .Call(Switch(view, true))
        .Then(Animate(view, view.place.scale, scale, scale * 0.8f, 1))
        .With(Animate(view, slide, 0, 0, 1))
        .Then(Animate(view, slide, 0, 1, 1))
        .Call(Switch(view, false))
        .Pause(1);
    return hand;
}

Hand HandHintService::ShowConnectionHand(FractionalHex from, FractionalHex to, HandOptions options) {
    auto hand = Build("ConnectHand", interface_.guideCanvas, options);
    auto& view = *hand.View();
    auto slide = [this, &view, from, to](float part) { view.SetStagePoint(Lerp(PointOf(from), PointOf(to), part)); };
    slide(0);
    Sequence(endless).Call(Switch(view, true)).Then(Animate(view, slide, 0, 1, 1)).Call(Switch(view, false)).Pause(1);
    return hand;
}

Hand HandHintService::ShowScaleUpHand(HandOptions options) {
    auto hand = Build("ScaleUpHand", interface_.guideCanvas, options);
    for (auto& finger : hand.View()->Children()) {
        auto& position = finger->place.position;
        Animate(*finger, position, position * 4, 0.9f,
                {.ease = Ease::InOutSine, .cycles = endless, .repeat = Repeat::BackAndForth});
    }
    return hand;
}

Hand HandHintService::CreateTapHand(Node& parent, HandOptions options) {
    auto hand = Build("TapHand", parent, options);
    KeepTapping(*hand.View());
    return hand;
}

void HandHintService::ScheduleDestructionOnTap(Node& hint) {
    hint.LifeScope().Add(input_.FingerDown.Connect([this, &hint](const Finger& finger) {
        if (!secondTaps_.IsHasty(finger)) hint.Remove();
    }));
}

Vec2 HandHintService::PointOf(FractionalHex hex) const {
    return camera_.MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex)).point;
}

Hand HandHintService::Build(std::string_view layout, Node& parent, HandOptions options) {
    auto& view = parent.GetStage().layouts.Build(layout, parent);
    if (options.isMirrored) view.place.scale.x = -1;
    if (options.destroyOnTap) ScheduleDestructionOnTap(view);
    return Hand(view);
}

}  // namespace mapwright
