#include "shell/ui/AnimatedRays.h"

#include "engine/data/Record.h"

namespace mapwright {

void AnimatedRays::Fields(RecordFields& field) {
    field("timeToShowRays", timeToShowRays);
    field("delayBeforeShow", delayBeforeShow);
    field("raysFullSpinTime", raysFullSpinTime);
    field("playOnEnable", playOnEnable);
}

void AnimatedRays::OnActivated() {
    node.place.scale = {};
    if (playOnEnable) node.ActiveScope().Start(AnimateRays());
}

Flow<> AnimatedRays::AnimateRays() {
    Animate(*this, node.place.rotation, 0, -360, raysFullSpinTime,
            {.ease = Ease::Linear, .cycles = TweenSettings::endless});
    co_await Animate(*this, node.place.scale, {1, 1}, timeToShowRays, {.ease = Ease::OutBack, .delay = delayBeforeShow})
        .Ended();
}

}  // namespace mapwright
