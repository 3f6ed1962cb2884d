#pragma once
#include "engine/flow/Scope.h"

namespace mapwright {

class IntervalTickService;
class RuntimeGameEventInfo;
class TimeService;

// Knows when the run began, and announces its end in the event's own scene.
class GlobalEventTimer {
public:
    GlobalEventTimer(const RuntimeGameEventInfo& calendar, IntervalTickService& ticks, const TimeService& time)
        : calendar_(calendar), ticks_(ticks), time_(time) {}

    void Initialize();  // without a run in the calendar, the event counts as over

    std::int64_t StartTime = 0, EndTime = 0;
    std::int64_t RemainingTime() const;  // seconds, never below 0

    Event<> EventEnd;  // once; within a second if the scene is entered after the end

private:
    const RuntimeGameEventInfo& calendar_;
    IntervalTickService& ticks_;
    const TimeService& time_;
    Connection ticking_;
};

}  // namespace mapwright
