#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// How the windows that explain an event appear: row after row comes down, and the close button grows with the last.
class EventRuleWindowAnimation {
public:
    Tween AnimationSequence;

    void StartShowAnimation(const std::vector<Node*>& rows, Node& closeButton);
    void Complete() { AnimationSequence.Complete(); }
};

}  // namespace mapwright
