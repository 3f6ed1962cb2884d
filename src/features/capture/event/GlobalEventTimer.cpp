#include "features/capture/event/GlobalEventTimer.h"

#include "engine/base/Log.h"
#include "features/capture/event/CaptureTerritoriesEvent.h"
#include "features/events/RuntimeGameEventInfo.h"
#include "services/core/session/IntervalTickService.h"
#include "services/core/session/TimeService.h"

namespace mapwright {

void GlobalEventTimer::Initialize() {
    const auto start = calendar_.TryGetEventStartTime(CaptureTerritoriesEvent::ID);
    const auto end = calendar_.TryGetEventEndTime(CaptureTerritoriesEvent::ID);
    if (!start || !end) Log::Error("GlobalEventTimer", "Couldn't start event timer!");
    StartTime = start.value_or(0);
    EndTime = end.value_or(0);
    ticking_ = ticks_.ClockTicked.Connect([this] {
        if (RemainingTime() > 0) return;
        ticking_.Close();
        EventEnd.Raise();
    });
}

std::int64_t GlobalEventTimer::RemainingTime() const {
    return std::max<std::int64_t>(EndTime - time_.GetCurrentTimeStamp(), 0);
}

}  // namespace mapwright
