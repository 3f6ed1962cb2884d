#include "services/persistence/AlarmOfflineClockManager.h"

#include "engine/flow/Loop.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/resources/Amount.h"
#include "services/core/session/TimeService.h"

namespace mapwright {

constexpr std::string_view midnightAlarm = "midnight_alarm";

std::int64_t AlarmOfflineClock::SecondsLeft() const {
    return std::max<std::int64_t>(unixTargetSeconds_ - time_.GetCurrentTimeStamp(), 0);
}

AlarmOfflineClockManager::AlarmOfflineClockManager(SaveService& saves, const TimeService& time)
    : time_(time), data_(saves, Constants::Database::OFFLINE_CLOCK) {
    ForgetPassed();
    ShortenImpossible();
    AimAtMidnight();
    for (auto& [id, target] : data_->savedAlarmClocks)
        clocks_.emplace(id, std::make_shared<AlarmOfflineClock>(time, target));
    scope_.Start(Run());
}

void AlarmOfflineClockManager::ForgetPassed() {
    auto& saved = data_->savedAlarmClocks;
    std::erase_if(saved, [&](auto& clock) { return clock.second <= time_.GetCurrentTimeStamp(); });
    std::erase_if(data_->lengths, [&](auto& clock) { return !saved.contains(clock.first); });
}

// A clock with more time left than its full length was started while the time was wrong. If it was meant to ring at
// midnight, it still does.
void AlarmOfflineClockManager::ShortenImpossible() {
    for (auto& [id, length] : data_->lengths) {
        auto& target = data_->savedAlarmClocks.find(id)->second;
        const auto now = time_.GetCurrentTimeStamp();
        const auto latest = AddSaturated(now, std::max<std::int64_t>(length, 0));
        if (target <= latest) continue;
        const auto midnight = now + time_.GetSecondsUntilMidnight();
        const auto atThatHour = now + (target - now) % secondsPerDay;
        if ((target - midnight) % secondsPerDay == 0)
            target = midnight;
        else
            target = length > secondsPerDay ? latest : std::min(atThatHour, latest);
    }
}

// If the player has changed time zones since the clock was started, their midnight has moved.
void AlarmOfflineClockManager::AimAtMidnight() {
    if (auto midnight = data_->savedAlarmClocks.find(midnightAlarm); midnight != data_->savedAlarmClocks.end())
        midnight->second = time_.GetCurrentTimeStamp() + time_.GetSecondsUntilMidnight();
}

AlarmOfflineClockManager::Clock AlarmOfflineClockManager::StartOfflineClock(std::string_view clockId,
                                                                            std::int64_t seconds) {
    if (auto found = clocks_.find(clockId); found != clocks_.end() && found->second->SecondsLeft() == 0)
        Ring(std::string(clockId), found->second);
    if (auto running = TryGetAlarmClock(clockId)) return running;
    const auto target = time_.GetCurrentTimeStamp() + seconds;
    auto clock = std::make_shared<AlarmOfflineClock>(time_, target);
    if (seconds <= 0) return clock;
    clocks_.insert_or_assign(std::string(clockId), clock);
    data_->savedAlarmClocks.insert_or_assign(std::string(clockId), target);
    data_->lengths.insert_or_assign(std::string(clockId), seconds);
    data_.Save();
    return clock;
}

AlarmOfflineClockManager::Clock AlarmOfflineClockManager::StartOfflineClock(Scope& listener,
                                                                            const AlarmOfflineClockParameters& wish) {
    auto clock = StartOfflineClock(wish.ClockId, wish.Duration);
    const auto secondsLeft = clock->SecondsLeft();
    if (wish.ActionOnComplete) listener.Add(clock->Completed.Connect(wish.ActionOnComplete));
    if (wish.ActionOnUpdate) listener.Add(clock->Updated.Connect(wish.ActionOnUpdate));
    if (secondsLeft > 0 && wish.ActionOnUpdate) wish.ActionOnUpdate(secondsLeft);
    if (secondsLeft == 0) Ring(wish.ClockId, clock);
    return clock;
}

AlarmOfflineClockManager::Clock AlarmOfflineClockManager::GetOrCreateMidnightClock() {
    return StartOfflineClock(midnightAlarm, time_.GetSecondsUntilMidnight());
}

AlarmOfflineClockManager::Clock AlarmOfflineClockManager::TryGetAlarmClock(std::string_view clockId) const {
    auto found = clocks_.find(clockId);
    return found == clocks_.end() || found->second->SecondsLeft() == 0 ? nullptr : found->second;
}

void AlarmOfflineClockManager::StopOfflineClock(std::string_view clockId) {
    auto found = clocks_.find(clockId);
    if (found == clocks_.end()) return;
    data_->savedAlarmClocks.erase(found->first);
    data_->lengths.erase(found->first);
    clocks_.erase(found);
    data_.Save();
}

Flow<> AlarmOfflineClockManager::Run() {
    while (true) {
        co_await Every(1);
        Update();
    }
}

void AlarmOfflineClockManager::Update() {
    for (auto& [id, clock] : std::map(clocks_)) {
        auto found = clocks_.find(id);
        if (found == clocks_.end() || found->second != clock) continue;  // a listener of another clock stopped it
        if (auto secondsLeft = clock->SecondsLeft(); secondsLeft > 0)
            clock->Updated.Raise(secondsLeft);
        else
            Ring(id, clock);
    }
}

// Takes the clock by value, since it leaves the list before it rings.
void AlarmOfflineClockManager::Ring(const std::string& clockId, Clock clock) {
    StopOfflineClock(clockId);
    clock->Completed.Raise();
}

}  // namespace mapwright
