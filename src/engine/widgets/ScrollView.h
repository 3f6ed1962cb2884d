#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// A window onto its child "Content", which a finger or the wheel scrolls. Once released, the content glides on, and it
// never comes to rest beyond its ends. Code and tweens may move it anywhere: while they do, the view doesn't interfere.
class ScrollView : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    bool horizontal = false, vertical = true;
    bool on = true;  // whether fingers and wheel move it

    Node& Content();
    // How far the content's upper left corner is to the right of the view's and above it. It goes from 0 to
    // `LastOffset`, where the content's lower right end is in view.
    Vec2 Offset();
    void SetOffset(Vec2 offset);
    Vec2 LastOffset();
    // x goes from 0 at the left end to 1 at the right, y from 0 at the bottom to 1 at the top.
    Vec2 NormalizedPosition();
    void SetNormalizedPosition(Vec2 position);
    void Stop();  // stops gliding and the scrolls below

    // These scroll vertically. A finger on the view, the wheel or the next scroll stops them; awaiting one returns
    // false if that happens meanwhile.
    Tween ScrollTo(float normalizedYPosition, float seconds, Easing ease = {});
    // These start a frame later, when a list that was just filled has been laid out. They bring the pivot of `child`,
    // or a point in the content's own space, to the pivot of the view or of `mark`, but never scroll beyond the
    // content's lower end. Speeds are in points per second.
    Flow<bool> ScrollTo(Handle<Node> child, float seconds, Easing ease = {});
    Flow<bool> ScrollToSpeedBased(Handle<Node> child, Handle<Node> mark, float averageSpeed, Easing ease = {});
    Flow<bool> ScrollToSpeedBased(std::function<Vec2()> point, float averageSpeed, Easing ease = {});

    std::optional<Rect> Clip() const override { return node.LocalRect(); }
    bool TakesDrags(Vec2 way) const override;
    bool IsMoving() const override { return movingSteps_ > 1; }  // a single step is a jump, as by the wheel
    void OnTouch(const TouchEvent& touch) override;
    bool OnWheel(float notches) override;
    void OnActivated() override;
    void OnDeactivated() override { Stop(); }

private:
    using Way = std::function<std::optional<float>()>;  // how far the content must rise; nothing if the target is gone
    struct Pace {
        float seconds = 0, averageSpeed = 0;  // one of them is set
        Easing ease;
    };
    Way WayBetween(Handle<Node> child, Handle<Node> mark);
    Flow<bool> Scroll(Way way, Pace pace);
    void Step(float seconds);
    void Glide(float seconds);
    Vec2 Nearest(Vec2 offset);

    Vec2 speed_, seenOffset_, grip_;
    bool held_ = false;
    int movingSteps_ = 0;
    Handle<Node> content_;
    Scope scrolling_;
};

}  // namespace mapwright
