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

// Counts down to a moment in real time, also while the game is closed. A clock that has rung or was stopped can still
// be asked for its time, but raises no more events.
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

// The running clocks, by id. Each scene has its own manager, which restores the clocks of the last scene, except those
// that have run out since. So code that waits for a clock starts it again in each scene, and listens to it.
class AlarmOfflineClockManager {
public:
    using Clock = std::shared_ptr<AlarmOfflineClock>;

    AlarmOfflineClockManager(SaveService& saves, const TimeService& time);

    // Returns the clock that already runs under this id, without changing its time, or else starts a new one. If the
    // old clock is due, it rings first. A new clock of 0 seconds is already over when it is returned.
    Clock StartOfflineClock(std::string_view clockId, std::int64_t seconds);
    // Does the same, and connects the actions for as long as the scope lives. One of them is called at once:
    // ActionOnUpdate with the seconds left, or ActionOnComplete if the clock is already over.
    Clock StartOfflineClock(Scope& listener, const AlarmOfflineClockParameters& wish);
    // Returns the shared clock for the new day, which rings one second after the next local midnight.
    Clock GetOrCreateMidnightClock();
    Clock TryGetAlarmClock(std::string_view clockId) const;  // nullptr once it is due
    void StopOfflineClock(std::string_view clockId);

private:
    struct AlarmOfflineClockData {
        std::map<std::string, std::int64_t, std::less<>> savedAlarmClocks;  // when they ring, in Unix seconds
        std::map<std::string, std::int64_t, std::less<>> lengths;           // in seconds, as given at the start
        void Fields(auto& field) {
            field("savedAlarmClocks", savedAlarmClocks);
            field("lengths", lengths);
        }
    };
    Flow<> Run();
    // These three correct the saved clocks.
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
