#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// Animates the opening of a window that explains an event: rows drop in one by one, and the close button grows with the
// last.
class EventRuleWindowAnimation {
public:
    Tween AnimationSequence;

    void StartShowAnimation(const std::vector<Node*>& rows, Node& closeButton);
    void Complete() { AnimationSequence.Complete(); }
};

}  // namespace mapwright
