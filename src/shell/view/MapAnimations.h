#pragma once
// The map's ready-made animations, each a function of the seconds since it began.
#include "engine/math/Ease.h"

namespace mapwright {

// Goes from 0 to 1 within the duration, and doesn't change before or after it.
inline float Eased(Ease ease, float seconds, float duration) { return Easing(ease)(seconds / duration); }

// An opened hex jumps and turns over, and what stands on it jumps higher still.
struct OpenAnimation {
    static constexpr float duration = 0.3f;
    float hexRise = 0, buildingRise = 0;
    float turn = 0;  // degrees, from 0 to 180
};
OpenAnimation OpenAnimationAt(float seconds);

// A quest's camp grows when the quest is offered. The merchant appears once the camp is open, and says goodbye when the
// quest is collected.
struct QuestAnimations {
    static constexpr float partingAnimationDelay = 1, partingAnimationDuration = 1, shrinkDuration = 0.5f;
    static constexpr float shrinksAfter = partingAnimationDelay + partingAnimationDuration;
    float camp = 1, merchant = 1;  // scales
    float merchantHop = 0;
};
// Seconds since each event, below 0 if it hasn't happened yet. The merchant begins to hop after `idleDelay`.
struct QuestTimes {
    float sinceSpawned, sinceOpened, sinceCollected;
    float idleDelay;
};
QuestAnimations QuestAnimationsAt(const QuestTimes& times);

// The arrow of a new line runs to the target, then comes out of the source again and rests near it.
struct ConnectionArrow {
    float distance;  // from the source
    float scale;
};
ConnectionArrow ConnectionArrowAt(float seconds, float lineLength);
// The opacity of all arrows, which fade as the camera zooms out from its nearest view, 0, to its farthest, 1.
float ArrowAlphaCurve(float zoom);

}  // namespace mapwright
