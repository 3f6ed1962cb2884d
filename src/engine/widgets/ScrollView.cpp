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

// Past its ends the content follows only a part of the finger's way.
void ScrollView::OnTouch(const TouchEvent& touch) {
    constexpr float looseness = 0.4f;
    const auto finger = node.LocalPoint(touch.finger.position);
    switch (touch.kind) {
        case TouchKind::Press:
            held_ = true;
            speed_ = {};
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
    const float way = notches * pointsPerNotch;
    SetOffset(Nearest(Offset() + (vertical ? Vec2{0, -way} : Vec2{way, 0})));
    return true;
}

void ScrollView::OnActivated() {
    held_ = false;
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
    if (seenOffset_ == Offset()) return;
    seenOffset_ = Offset();
    Scrolled.Raise(NormalizedPosition());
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
