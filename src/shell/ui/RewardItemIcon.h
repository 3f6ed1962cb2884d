#pragma once
#include "engine/nodes/Node.h"
#include "services/core/resources/RewardInfo.h"

namespace mapwright {

// The picture of a reward: a thing, a card with a thing on it, or a card that is still unknown.
class RewardItemIcon : public Component {
public:
    using Component::Component;
    void Fields(RecordFields&) {}

    void SetVisuals(const RewardInfo& reward);
};

}  // namespace mapwright
