#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

// Lets a service draw: its node fills the parent, with the origin at the lower left.
class ScreenDrawing : public Component {
public:
    ScreenDrawing(Node& owner, std::function<void(Painter&)> draw) : Component(owner), draw_(std::move(draw)) {
        node.place = {.anchorMin = {0, 0}, .anchorMax = {1, 1}, .pivot = {0, 0}};
    }
    void Draw(Painter& painter) override { draw_(painter); }

private:
    std::function<void(Painter&)> draw_;
};

}  // namespace mapwright
