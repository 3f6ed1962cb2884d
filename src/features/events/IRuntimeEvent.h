#pragma once
#include <cstdint>
#include <string_view>

#include "services/core/lifecycle/Features.h"

namespace mapwright {

// A timed event. Bound as this, with an entry in `gameEventJson`, it is run by the `GameEventManager`:
//
//     TakeBackEnd                  seldom: the clock was ahead when the last period ended, so it is to go on
//     Initialize                   once in a scene; one that throws here is unavailable, and the others run
//     Start or Resume, Tick...     a period begins, or one that had begun goes on
//     Finish                       its end has come, also while the game was closed; then maybe another period
//     Dispose                      with the scene
//
// The manager commits after each of its checks, so the calendar's record and the event's own are saved together.
class IRuntimeEvent : public IGameplayFeature {
public:
    virtual std::string_view Id() const = 0;
    virtual bool CanBeEnabled() const { return true; }  // asked before a period is scheduled

    virtual void Start() = 0;
    virtual void Resume() = 0;
    virtual void Finish() = 0;
    // Puts the record back to where it was, but what the end has paid stays claimed. False when that can't be, since
    // the next period has begun on it.
    virtual bool TakeBackEnd(bool hasNextBegun) { return !hasNextBegun; }

    // Of the period that runs, waits or ran last, in Unix seconds. They are set before `Start` and `Resume`.
    std::int64_t StartTime = 0, EndTime = 0;

    void SetTime(std::int64_t startTime, std::int64_t endTime);
    std::int64_t GetPassedTime(std::int64_t now) const { return now - StartTime; }
    int GetTotalDays() const;
    int GetDayNumberSinceStart(std::int64_t now) const;  // from 1, and never beyond the period's whole days
};

}  // namespace mapwright
