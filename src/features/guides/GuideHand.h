#pragma once
#include "engine/data/Record.h"
#include "engine/math/Geometry.h"

namespace mapwright {

enum class Gesture { Tap, Drag, Pinch };

// The gesture that a guide's hand is showing, and where, in points of the stage.
struct GuideHand {
    Gesture gesture = Gesture::Tap;
    Vec2 from, to;  // both the same, except for a drag

    void Fields(RecordFields& field) {
        field("gesture", gesture);
        field("from", from);
        field("to", to);
    }
};

}  // namespace mapwright
