#pragma once
#include <cstdint>
#include <functional>

namespace mapwright {

// The one source of the time for all rules, in Unix seconds. It reads the device's clock once, when the game starts:
// setting that clock during play changes nothing.
class TimeService {
public:
    explicit TimeService(std::function<double()> uptime);  // in seconds; tests let it pass themselves

    std::int64_t GetCurrentTimeStamp() const;
    std::int64_t GetPlatformTimeStamp() const;  // by the device's clock
    std::int64_t GetTimeOffset() const { return GetCurrentTimeStamp() - GetPlatformTimeStamp(); }

    // To one second after the next local midnight, so that what waits for the new day is never early.
    std::int64_t GetSecondsUntilMidnight() const;
    std::int64_t GetLocalDay() const;       // see ToLocalTimeDays
    std::int64_t GetLocalMidnight() const;  // the one with which this day began
    int GetLocalWeekday() const;            // 0 is Sunday

    // Until the game ends. For the debug console and for tests.
    void OverrideApplicationTime(std::int64_t unixSeconds);

private:
    double Now() const { return applicationStartTime_ + uptime_(); }

    std::function<double()> uptime_;
    double applicationStartTime_;
};

// Counts local calendar days: the number grows by one with each local midnight.
std::int64_t ToLocalTimeDays(std::int64_t unixSeconds);
constexpr std::int64_t secondsPerDay = 24 * 60 * 60;

}  // namespace mapwright
