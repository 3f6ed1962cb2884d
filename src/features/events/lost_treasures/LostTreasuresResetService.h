#pragma once
#include "features/events/lost_treasures/ILostTreasuresPart.h"
#include "services/persistence/AlarmOfflineClockManager.h"

namespace mapwright {

// Announces the end of the event's day: at each local midnight, or when the event resumes after one. Its listeners are
// parts of the event that begin before this one.
class LostTreasuresResetService : public ILostTreasuresPart {
public:
    LostTreasuresResetService(AlarmOfflineClockManager& clocks, const TimeService& time)
        : clocks_(clocks), time_(time) {}

    void Begin(Scope& period) override;
    std::int64_t ResetTime() const { return clock_ ? clock_->UnixTargetSeconds() : 0; }

    Event<> OnResetClockComplete;

private:
    void RestartAlarmOfflineClock();

    AlarmOfflineClockManager& clocks_;
    const TimeService& time_;
    AlarmOfflineClockManager::Clock clock_;
    Scope listening_;
};

}  // namespace mapwright
