#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/flow/Scope.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

class TimeService;

// Counts down to a moment in real time, which comes nearer while the game is closed too. A clock that is over or was
// stopped can still be asked and stays silent.
class AlarmOfflineClock {
public:
    AlarmOfflineClock(const TimeService& time, std::int64_t unixTargetSeconds)
        : time_(time), unixTargetSeconds_(unixTargetSeconds) {}

    std::int64_t UnixTargetSeconds() const { return unixTargetSeconds_; }
    std::int64_t SecondsLeft() const;  // never below 0

    Event<std::int64_t> Updated;  // once a second, with the seconds left
    Event<> Completed;            // a new clock can already start under the same id

private:
    const TimeService& time_;
    std::int64_t unixTargetSeconds_;
};

struct AlarmOfflineClockParameters {
    std::string ClockId;
    std::int64_t Duration = 0;  // seconds
    std::function<void()> ActionOnComplete = {};
    std::function<void(std::int64_t secondsLeft)> ActionOnUpdate = {};
};

// The clocks that run, by id. Each scene has its own and finds the clocks of the last one again, save those whose
// moment passed meanwhile: what waits for a clock starts it anew and listens to it.
class AlarmOfflineClockManager {
public:
    using Clock = std::shared_ptr<AlarmOfflineClock>;

    AlarmOfflineClockManager(SaveService& saves, const TimeService& time);

    // Gives the clock that runs under this id, if there is one; it keeps its moment. One that is due rings first. A
    // clock of no length is over when it is given.
    Clock StartOfflineClock(std::string_view clockId, std::int64_t seconds);
    // The same, with actions that listen while the scope lives. They hear at once of the seconds left, or of the end.
    Clock StartOfflineClock(Scope& listener, const AlarmOfflineClockParameters& wish);
    // A clock that all share. It rings one second after the next local midnight.
    Clock GetOrCreateMidnightClock();
    Clock TryGetAlarmClock(std::string_view clockId) const;  // nothing once its moment has come
    void StopOfflineClock(std::string_view clockId);

private:
    struct AlarmOfflineClockData {
        std::map<std::string, std::int64_t, std::less<>> savedAlarmClocks;  // the moments at which they ring
        std::map<std::string, std::int64_t, std::less<>> lengths;           // in seconds, as they were started
        void Fields(auto& field) {
            field("savedAlarmClocks", savedAlarmClocks);
            field("lengths", lengths);
        }
    };
    Flow<> Run();
    // Of the saved clocks.
    void ForgetPassed();
    void ShortenImpossible();
    void AimAtMidnight();
    void Update();
    void Ring(const std::string& clockId, Clock clock);

    const TimeService& time_;
    SaveSlot<AlarmOfflineClockData> data_;
    std::map<std::string, Clock, std::less<>> clocks_;
    Scope scope_;
};

}  // namespace mapwright
