#pragma once
#include "engine/flow/Scope.h"

namespace mapwright {

class IntervalTickService;
class RuntimeGameEventInfo;
class TimeService;

// Knows in the event's own scene when the run began, and tells when it ends.
class GlobalEventTimer {
public:
    GlobalEventTimer(const RuntimeGameEventInfo& calendar, IntervalTickService& ticks, const TimeService& time)
        : calendar_(calendar), ticks_(ticks), time_(time) {}

    void Initialize();  // a scene without a run in the calendar is over at once

    std::int64_t StartTime = 0, EndTime = 0;
    std::int64_t RemainingTime() const;  // seconds, never below 0

    Event<> EventEnd;  // once; in a scene that is entered later, after a second

private:
    const RuntimeGameEventInfo& calendar_;
    IntervalTickService& ticks_;
    const TimeService& time_;
    Connection ticking_;
};

}  // namespace mapwright
