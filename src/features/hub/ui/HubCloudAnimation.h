#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

// Lets its children drift across it from left to right, each at its own speed and height.
class HubCloudAnimation : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    Vec2 cloudsSpeed{75, 150};  // the least and the most, in points per second

    void OnActivated() override;

private:
    Flow<> Drift(Node& cloud);
};

}  // namespace mapwright
