#pragma once
#include <cstdint>
#include <string_view>

#include "services/core/lifecycle/Features.h"

namespace mapwright {

// A timed event. The `GameEventManager` runs each event that is bound as `IRuntimeEvent` and has an entry in
// `gameEventJson`:
//
//     TakeBackEnd                  rare: the clock was ahead when the last period ended, so that period has to continue
//     Initialize                   once per scene; an event that throws here is unavailable, and the others run
//     Start or Resume, Tick...     a period begins, or one that had begun continues
//     Finish                       its end has come, perhaps while the game was closed; another period may follow
//     Dispose                      the scene ends
//
// The manager commits whenever a period is scheduled, begins or ends, so the calendar's record and the event's own are
// saved together.
class IRuntimeEvent : public IGameplayFeature {
public:
    virtual std::string_view Id() const = 0;
    virtual bool CanBeEnabled() const { return true; }  // asked before a period is scheduled

    virtual void Start() = 0;
    virtual void Resume() = 0;
    virtual void Finish() = 0;
    // Restores the record to how it was before the period ended, except that rewards paid at its end stay claimed.
    // Returns false if that is impossible because the next period already uses the record.
    virtual bool TakeBackEnd(bool hasNextBegun) { return !hasNextBegun; }

    // When the running, next or last period begins and ends, in Unix seconds. Set before `Start` and `Resume`.
    std::int64_t StartTime = 0, EndTime = 0;

    void SetTime(std::int64_t startTime, std::int64_t endTime);
    std::int64_t GetPassedTime(std::int64_t now) const { return now - StartTime; }
    int GetTotalDays() const;
    int GetDayNumberSinceStart(std::int64_t now) const;  // from 1 to `GetTotalDays`
};

}  // namespace mapwright
