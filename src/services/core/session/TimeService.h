#pragma once
#include <cstdint>
#include <functional>

namespace mapwright {

// The only source of time for the game's rules, in Unix seconds. It reads the device's clock once, when the game
// starts: setting that clock during play changes nothing.
class TimeService {
public:
    explicit TimeService(std::function<double()> uptime);  // in seconds; tests advance it themselves

    std::int64_t GetCurrentTimeStamp() const;
    // The seconds by which testers have moved the time; not saved.
    std::int64_t GetTimeOffset() const { return offset_; }
    void MoveTimeOffset(std::int64_t seconds) { offset_ += seconds; }

    // Returns the time until one second after the next local midnight, so that code waiting for it is never early.
    std::int64_t GetSecondsUntilMidnight() const;
    std::int64_t GetLocalDay() const;       // the same number for the same date in all time zones
    std::int64_t GetLocalMidnight() const;  // at which today began
    int GetLocalWeekday() const;            // 0 is Sunday

    void OverrideApplicationTime(std::int64_t unixSeconds);  // for SteadyTime, and for tests

private:
    double Now() const { return applicationStartTime_ + uptime_() + static_cast<double>(offset_); }

    std::function<double()> uptime_;
    double applicationStartTime_;
    std::int64_t offset_ = 0;
};

// Counts local calendar days: the number grows by one with each local midnight.
std::int64_t ToLocalTimeDays(std::int64_t unixSeconds);
constexpr std::int64_t secondsPerDay = 24 * 60 * 60;
// A change of time zone sets the date back by at most this many days. A saved day that is further ahead comes from a
// wrong clock.
constexpr std::int64_t daysBetweenTimeZones = 2;
// A change of the clock by up to this many seconds doesn't mean that it was wrong.
constexpr std::int64_t usualCorrection = secondsPerDay / 8;

}  // namespace mapwright
