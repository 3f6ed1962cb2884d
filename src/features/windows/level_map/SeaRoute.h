#pragma once
#include <vector>

#include "engine/math/Spline.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// The dotted route from island to island, golden as far as the player has come. Drawn under the children of its node.
class SeaRoute : public Component {
public:
    using Component::Component;
    void Fields(RecordFields&) {}

    std::vector<Handle<Node>> stops;  // in the order in which they are reached
    float travelled = 0;              // 2.5 is halfway between the third stop and the fourth

    // Returns the path from a stop to the next one, in the node's own space.
    Spline Leg(std::size_t stop) const;
    void Draw(Painter& painter) override;
};

}  // namespace mapwright
