#include "services/core/session/TimeService.h"

#include <cmath>
#include <ctime>

#include "engine/base/Time.h"

namespace mapwright {
namespace {

std::tm LocalDateTime(std::time_t moment) {
    std::tm local{};
    localtime_r(&moment, &local);
    return local;
}

std::int64_t MidnightOf(std::int64_t moment, int daysLater) {
    auto midnight = LocalDateTime(moment);
    midnight.tm_mday += daysLater;
    midnight.tm_hour = midnight.tm_min = midnight.tm_sec = 0;
    midnight.tm_isdst = -1;  // the clocks may change in between
    return std::mktime(&midnight);
}

}  // namespace

TimeService::TimeService(std::function<double()> uptime)
    : uptime_(std::move(uptime)), applicationStartTime_(DeviceSeconds() - uptime_()) {}

std::int64_t TimeService::GetCurrentTimeStamp() const { return static_cast<std::int64_t>(std::floor(Now())); }

std::int64_t TimeService::GetSecondsUntilMidnight() const {
    const double now = Now();
    const auto midnight = MidnightOf(static_cast<std::int64_t>(std::floor(now)), 1);
    return static_cast<std::int64_t>(static_cast<double>(midnight + 1) - now);
}

std::int64_t TimeService::GetLocalMidnight() const { return MidnightOf(GetCurrentTimeStamp(), 0); }

int TimeService::GetLocalWeekday() const { return LocalDateTime(GetCurrentTimeStamp()).tm_wday; }

// West of Greenwich the epoch began on the day before.
std::int64_t TimeService::GetLocalDay() const {
    return ToLocalTimeDays(GetCurrentTimeStamp()) - (LocalOffsetAt(0) < 0 ? 1 : 0);
}

void TimeService::OverrideApplicationTime(std::int64_t unixSeconds) {
    applicationStartTime_ += static_cast<double>(unixSeconds) - Now();
}

std::int64_t ToLocalTimeDays(std::int64_t unixSeconds) {
    auto localDay = [](std::int64_t moment) {
        const auto local = moment + LocalOffsetAt(moment);
        return local / secondsPerDay - (local % secondsPerDay < 0 ? 1 : 0);
    };
    return localDay(unixSeconds) - localDay(0);
}

}  // namespace mapwright
