#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

// Darkens its node and catches all touches on it, except in one hole.
class DarkCover : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    // A hole in the node's own space. If the radius is half its side, it is round.
    struct Hole {
        Rect rect;
        float radius = 0;
    };

    Color color{0, 0, 0, 0.5f};
    Hole hole;
    // The visible hole is wider by `margin`, and the cover around it darkens over a width of `softness`.
    float margin = 8, softness = 18;

    void Draw(Painter& painter) override;
    bool Catches(Vec2) const override { return true; }
    bool HasHoleAt(Vec2 point) const override;

private:
    float Radius() const;
    Vec2 Straight() const;  // from the middle of the hole to where its corners begin
};

}  // namespace mapwright
