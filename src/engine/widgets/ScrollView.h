#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

// A window onto its child "Content", which a finger moves, the wheel too. Let go, the content glides on and never rests
// outside. Code and tweens may move it anywhere: while they do, the view leaves it alone.
class ScrollView : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    bool horizontal = false, vertical = true;
    bool on = true;  // whether fingers and wheel move it

    Node& Content();
    // How far the content's upper left corner lies right of and above that of the view: from 0 to the last offset,
    // which shows the content's lower right end.
    Vec2 Offset();
    void SetOffset(Vec2 offset);
    Vec2 LastOffset();
    // 1 is the top and the right end, 0 the bottom and the left one.
    Vec2 NormalizedPosition();
    void SetNormalizedPosition(Vec2 position);
    void Stop() { speed_ = {}; }
    Event<Vec2> Scrolled;  // tells the new normalized position

    std::optional<Rect> Clip() const override { return node.LocalRect(); }
    bool TakesDrags(Vec2 way) const override;
    void OnTouch(const TouchEvent& touch) override;
    bool OnWheel(float notches) override;
    void OnActivated() override;

private:
    void Step(float seconds);
    void Glide(float seconds);
    Vec2 Nearest(Vec2 offset);

    Vec2 speed_, seenOffset_, grip_;
    bool held_ = false;
    Handle<Node> content_;
};

}  // namespace mapwright
