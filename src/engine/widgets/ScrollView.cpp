#include "engine/widgets/ScrollView.h"

#include "engine/data/Record.h"
#include "engine/device/Input.h"
#include "engine/flow/Loop.h"

namespace mapwright {

void ScrollView::Fields(RecordFields& field) {
    field("horizontal", horizontal);
    field("vertical", vertical);
    field("on", on);
}

Node& ScrollView::Content() {
    if (!content_) content_ = node.Find("Content");
    return *content_;
}

Vec2 ScrollView::Offset() {
    const auto view = node.LocalRect(), content = Content().LocalRect();
    const auto corner = Content().ToParent().Apply({content.x, content.y + content.height});
    return corner - Vec2{view.x, view.y + view.height};
}

void ScrollView::SetOffset(Vec2 offset) { Content().place.position += offset - Offset(); }

Vec2 ScrollView::LastOffset() {
    const auto spare = Content().Size() * Content().place.scale - node.Size();
    return {-std::max(0.f, spare.x), std::max(0.f, spare.y)};
}

Vec2 ScrollView::NormalizedPosition() {
    const auto offset = Offset(), last = LastOffset();
    return {last.x != 0 ? offset.x / last.x : 0, last.y != 0 ? 1 - offset.y / last.y : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
    const auto offset = Offset(), wanted = LastOffset() * Vec2{position.x, 1 - position.y};
    SetOffset({horizontal ? wanted.x : offset.x, vertical ? wanted.y : offset.y});
}

void ScrollView::Stop() {
    speed_ = {};
    std::exchange(scrolling_, Scope()).End();
}

Tween ScrollView::ScrollTo(float normalizedYPosition, float seconds, Easing ease) {
    Stop();
    if (held_) return {};
    auto move = [this](float y) { SetNormalizedPosition({NormalizedPosition().x, y}); };
    return Animate(scrolling_, move, NormalizedPosition().y, normalizedYPosition, seconds, {.ease = ease});
}

Flow<bool> ScrollView::ScrollTo(Handle<Node> child, float seconds, Easing ease) {
    return Scroll(WayBetween(child, node), {.seconds = seconds, .ease = ease});
}

Flow<bool> ScrollView::ScrollToSpeedBased(Handle<Node> child, Handle<Node> mark, float averageSpeed, Easing ease) {
    return Scroll(WayBetween(child, mark), {.averageSpeed = averageSpeed, .ease = ease});
}

Flow<bool> ScrollView::ScrollToSpeedBased(std::function<Vec2()> point, float averageSpeed, Easing ease) {
    auto way = [this, point = std::move(point)] { return node.PointIn(Content()).y - point().y; };
    return Scroll(way, {.averageSpeed = averageSpeed, .ease = ease});
}

ScrollView::Way ScrollView::WayBetween(Handle<Node> child, Handle<Node> mark) {
    return [this, child, mark]() -> std::optional<float> {
        if (!child || !mark) return std::nullopt;
        return mark->PointIn(Content()).y - child->PointIn(Content()).y;
    };
}

Flow<bool> ScrollView::Scroll(Way way, Pace pace) {
    Stop();
    const auto isWanted = scrolling_.Alive();
    co_await NextFrame();
    if (!*isWanted || held_) co_return false;
    node.LayOut();
    const auto delta = way();
    if (!delta) co_return false;
    const float from = Offset().y;
    const float seconds = pace.averageSpeed != 0 ? std::abs(*delta / pace.averageSpeed) : pace.seconds;
    auto move = [this](float y) { SetOffset({Offset().x, std::min(y, LastOffset().y)}); };  // the content may shrink
    if (seconds == 0) {
        move(from + *delta);
        co_return true;
    }
    co_return co_await Animate(scrolling_, move, from, std::min(from + *delta, LastOffset().y), seconds,
                               {.ease = pace.ease});
}

Vec2 ScrollView::Nearest(Vec2 offset) {
    const auto last = LastOffset();
    return {horizontal ? std::clamp(offset.x, last.x, 0.f) : offset.x,
            vertical ? std::clamp(offset.y, 0.f, last.y) : offset.y};
}

bool ScrollView::TakesDrags(Vec2 way) const {
    if (!on) return false;
    const bool isUpright = std::abs(way.y) >= std::abs(way.x), isLevel = std::abs(way.x) >= std::abs(way.y);
    return (vertical && isUpright) || (horizontal && isLevel);
}

// Beyond its ends, the content follows the finger only part of the way.
void ScrollView::OnTouch(const TouchEvent& touch) {
    constexpr float looseness = 0.4f;
    const auto finger = node.LocalPoint(touch.finger.position);
    switch (touch.kind) {
        case TouchKind::Press:
            held_ = true;
            Stop();
            break;
        case TouchKind::DragBegin:
            held_ = true;
            grip_ = Offset() - finger;
            break;
        case TouchKind::Drag: {
            auto wanted = grip_ + finger;
            if (!horizontal) wanted.x = Offset().x;
            if (!vertical) wanted.y = Offset().y;
            const auto inside = Nearest(wanted);
            SetOffset(inside + (wanted - inside) * looseness);
            break;
        }
        case TouchKind::Release:
        case TouchKind::DragEnd:
            held_ = false;
            seenOffset_ = Offset();
            break;
        default:
            break;
    }
}

bool ScrollView::OnWheel(float notches) {
    constexpr float pointsPerNotch = 160;
    if (!on || LastOffset() == Vec2{}) return false;
    Stop();
    const float way = notches * pointsPerNotch;
    SetOffset(Nearest(Offset() + (vertical ? Vec2{0, -way} : Vec2{way, 0})));
    return true;
}

void ScrollView::OnActivated() {
    held_ = false;
    movingSteps_ = 0;
    speed_ = {};
    seenOffset_ = Offset();
    node.ActiveScope().Add(Loop::Current().On(StepPhase::LateTick, [this](float seconds) { Step(seconds); }));
}

void ScrollView::Step(float seconds) {
    const auto moved = Offset() - seenOffset_;
    if (held_)
        speed_ = Lerp(speed_, moved / seconds, 0.4f);
    else if (moved != Vec2{})
        speed_ = {};  // something else moves the content
    else
        Glide(seconds);
    constexpr float creeping = 100;  // points per second; to a player, that looks like standing still
    movingSteps_ = (Offset() - seenOffset_).Length() > creeping * seconds ? movingSteps_ + 1 : 0;
    seenOffset_ = Offset();
}

void ScrollView::Glide(float seconds) {
    constexpr float slowing = 4, pull = 14, slowest = 20;
    const auto offset = Offset(), inside = Nearest(offset);
    if (offset != inside) {
        const auto rest = (inside - offset) * std::exp(-pull * seconds);
        SetOffset(rest.SquaredLength() < 0.25f ? inside : inside - rest);
        speed_ = {};
    } else if (speed_.Length() > slowest) {
        SetOffset(offset + speed_ * seconds);
        speed_ = speed_ * std::exp(-slowing * seconds);
    } else {
        speed_ = {};
    }
}

}  // namespace mapwright
