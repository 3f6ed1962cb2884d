#include "features/events/lost_treasures/LostTreasuresResetService.h"

#include "services/core/ids/SaveIds.h"
#include "services/core/session/TimeService.h"

namespace mapwright {

void LostTreasuresResetService::Begin(Scope& period) {
    listening_ = Scope();
    listening_.EndWith(period);
    RestartAlarmOfflineClock();
}

// A clock that is still running is kept. If it has run out or was never started, a new day begins.
void LostTreasuresResetService::RestartAlarmOfflineClock() {
    using Constants::Database::LOST_TREASURES_RESET_ALARM_CLOCK_KEY;
    clock_ = clocks_.TryGetAlarmClock(LOST_TREASURES_RESET_ALARM_CLOCK_KEY);
    if (!clock_) {
        clock_ = clocks_.StartOfflineClock(LOST_TREASURES_RESET_ALARM_CLOCK_KEY, time_.GetSecondsUntilMidnight());
        OnResetClockComplete.Raise();
    }
    listening_.Add(clock_->Completed.Connect([this] { RestartAlarmOfflineClock(); }));
}

}  // namespace mapwright
