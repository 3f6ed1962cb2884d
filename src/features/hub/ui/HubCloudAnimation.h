#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

// Its children drift over it, from left to right, each at a speed and a height of its own.
class HubCloudAnimation : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    Vec2 cloudsSpeed{75, 150};  // the least and the most, in points a second

    void OnActivated() override;

private:
    Flow<> Drift(Node& cloud);
};

}  // namespace mapwright
