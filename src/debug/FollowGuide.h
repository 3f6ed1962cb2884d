#pragma once
#include "engine/flow/Commands.h"
#include "engine/flow/Scope.h"

namespace mapwright {

class GuideStatus;
class Lesson;
class Navigator;

// The command "follow_guide" does what the tutorial's hand shows, with real touches, until no guide is running. Apart
// from that, it only closes windows without a hand, after some time to read them. "follow_hand 3" stops after three
// gestures.
void AddFollowGuide(Commands& commands, Scope& scope, const GuideStatus& guides, const Lesson& lesson,
                    const Navigator& navigator);

}  // namespace mapwright
