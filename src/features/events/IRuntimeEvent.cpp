#include "features/events/IRuntimeEvent.h"

#include <algorithm>

#include "services/core/session/TimeService.h"

namespace mapwright {

void IRuntimeEvent::SetTime(std::int64_t startTime, std::int64_t endTime) {
    StartTime = startTime;
    EndTime = endTime;
}

int IRuntimeEvent::GetTotalDays() const { return static_cast<int>((EndTime - StartTime) / secondsPerDay); }

int IRuntimeEvent::GetDayNumberSinceStart(std::int64_t now) const {
    return std::min(GetTotalDays(), static_cast<int>(GetPassedTime(now) / secondsPerDay) + 1);
}

}  // namespace mapwright
