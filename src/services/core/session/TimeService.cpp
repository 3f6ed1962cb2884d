#include "services/core/session/TimeService.h"

#include <cmath>
#include <ctime>

#include "engine/base/Time.h"

namespace mapwright {

TimeService::TimeService(std::function<double()> uptime)
    : uptime_(std::move(uptime)), applicationStartTime_(DeviceSeconds() - uptime_()) {}

std::int64_t TimeService::GetCurrentTimeStamp() const { return static_cast<std::int64_t>(std::floor(Now())); }

std::int64_t TimeService::GetPlatformTimeStamp() const {
    return static_cast<std::int64_t>(std::floor(DeviceSeconds()));
}

std::int64_t TimeService::GetSecondsUntilMidnight() const {
    const double now = Now();
    const auto moment = static_cast<std::time_t>(std::floor(now));
    std::tm midnight{};
    localtime_r(&moment, &midnight);
    midnight.tm_mday += 1;
    midnight.tm_hour = midnight.tm_min = 0;
    midnight.tm_sec = 1;
    midnight.tm_isdst = -1;  // the clocks may change until then
    return static_cast<std::int64_t>(static_cast<double>(std::mktime(&midnight)) - now);
}

std::int64_t TimeService::GetLocalDay() const { return ToLocalTimeDays(GetCurrentTimeStamp()); }

void TimeService::OverrideApplicationTime(std::int64_t unixSeconds) {
    applicationStartTime_ = static_cast<double>(unixSeconds) - uptime_();
}

std::int64_t ToLocalTimeDays(std::int64_t unixSeconds) {
    auto localDay = [](std::int64_t moment) {
        const auto local = moment + LocalOffsetAt(moment);
        return local / secondsPerDay - (local % secondsPerDay < 0 ? 1 : 0);
    };
    return localDay(unixSeconds) - localDay(0);
}

}  // namespace mapwright
