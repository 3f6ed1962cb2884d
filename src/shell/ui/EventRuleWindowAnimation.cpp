#include "shell/ui/EventRuleWindowAnimation.h"

namespace mapwright {

void EventRuleWindowAnimation::StartShowAnimation(const std::vector<Node*>& rows, Node& closeButton) {
    constexpr float seconds = 0.5f;
    Complete();
    Sequence sequence;
    closeButton.place.scale = {};
    for (auto* row : rows) {
        row->alpha = 0;
        row->contentShift = {0, 100};
        sequence.Then(Animate(*row, row->alpha, 1, seconds)).With(Animate(*row, row->contentShift, {}, seconds));
        if (row == rows.back())
            sequence.With(Animate(closeButton, closeButton.place.scale, {1, 1}, seconds));
        else
            sequence.Pause(seconds);
    }
    AnimationSequence = sequence;
}

}  // namespace mapwright
