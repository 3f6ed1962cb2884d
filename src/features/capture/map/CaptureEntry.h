#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

class CtDataLayer;
class DragCamera;
class GuideStatus;
struct LevelData;

// Shows the player around on the first visit to the event's map in a run.
class ICtIntroductionAnimation {
public:
    virtual ~ICtIntroductionAnimation() = default;
    virtual Flow<> Play() = 0;
};

// Brings the player to the event's map: with an introduction on the first visit in a run, and with a camera flight on
// later ones. If a lesson is already running, it does nothing, since the lesson moves the camera.
class CaptureEntry {
public:
    CaptureEntry(DragCamera& camera, const LevelData& level, const GuideStatus& guides, CtDataLayer& event,
                 ICtIntroductionAnimation* introduction)
        : camera_(camera), level_(level), guides_(guides), event_(event), introduction_(introduction) {}

    Flow<> Enter();
    Event<> EventStarted;  // on the first visit in a run

private:
    DragCamera& camera_;
    const LevelData& level_;
    const GuideStatus& guides_;
    CtDataLayer& event_;
    ICtIntroductionAnimation* introduction_;
};

}  // namespace mapwright
