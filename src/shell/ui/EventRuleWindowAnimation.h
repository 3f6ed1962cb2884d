#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// How the windows that explain an event appear: one row after another comes down, with the last one the close button.
class EventRuleWindowAnimation {
public:
    Tween AnimationSequence;

    void StartShowAnimation(const std::vector<Node*>& rows, Node& closeButton);
    void Complete() { AnimationSequence.Complete(); }
};

}  // namespace mapwright
