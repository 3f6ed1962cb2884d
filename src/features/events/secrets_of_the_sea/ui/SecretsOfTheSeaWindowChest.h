#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// A chest of the chart, including the final one. Its layout says how it looks in each state; its "Picture" bounces
// while the chest can be claimed.
class SecretsOfTheSeaWindowChest : public Component {
public:
    using Component::Component;
    void Fields(RecordFields&) {}

    void SetAsDefault() { SetState("Default"); }
    void SetAsReadyToClaim();
    void SetAsClaimed() { SetState("Claimed"); }

private:
    void SetState(std::string_view state);

    Tween bounceSequence_;
};

}  // namespace mapwright
