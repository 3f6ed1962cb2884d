#include "features/events/EventSchedule.h"

#include <algorithm>
#include <set>

#include "services/core/session/TimeService.h"
#include "services/wrapper/Sieve.h"

namespace mapwright {
namespace {

using Entrant = EventCalendar::Entrant;
using enum EventChange::Kind;

// Simulates one check on copies of the data, so that each decision sees the results of the earlier ones.
class Planner {
public:
    Planner(const EventCalendar& calendar, const GameEventConfigSettings& settings, const GameEventUserData& saved)
        : calendar_(calendar), settings_(settings), saved_(saved) {}

    std::vector<EventChange> Plan() && {
        auto& events = calendar_.events;
        for (auto& event : events) MoveIfImpossible(event);
        for (auto& event : events) ShortenIfImpossible(event);
        for (auto& event : events) BeginIfDue(event);
        for (auto& event : events)
            if (IsOver(event)) finished_.insert(&event);
        for (auto* event : finished_) FinishAndHandOn(*event);
        for (auto& event : events)
            if (MayBeScheduled(event) && !HasPeriod(event.id) && !HoldsBack(ConfigOf(event).beforeEventId))
                SchedulePeriod(event);
        return std::move(changes_);
    }

private:
    const GameEventConfig& ConfigOf(const Entrant& event) const { return settings_.settings.at(event.id); }
    bool HasPeriod(const std::string& id) const { return saved_.data.contains(id); }

    bool IsOver(const Entrant& event) const {
        return event.isRunning && HasPeriod(event.id) && saved_.data.at(event.id).endTime <= calendar_.now;
    }

    bool MayBeScheduled(const Entrant& event) const {
        return !event.isRunning && event.canBeEnabled && IsEventUnlocked(ConfigOf(event), calendar_.totalOpenSectors);
    }

    // Nothing finishes the period of an unavailable event, so such a period holds others back only until its end time.
    bool HoldsBack(const std::string& predecessor) const {
        if (!HasPeriod(predecessor)) return false;
        return std::ranges::count(calendar_.events, predecessor, &Entrant::id) > 0 ||
               saved_.data.at(predecessor).endTime > calendar_.now;
    }

    // No start is planned further ahead than the event's delay, so a later one was planned while the clock was wrong.
    // An event that has already begun continues.
    void MoveIfImpossible(const Entrant& event) {
        if (!HasPeriod(event.id)) return;
        auto& config = ConfigOf(event);
        auto& period = saved_.data.at(event.id);
        if (period.startTime <= calendar_.now + config.delay + secondsPerDay) return;
        period.startTime = calendar_.localMidnight;
        period.endTime = period.startTime + config.duration;
        changes_.push_back({Schedule, event.id, period});
    }

    // An end that lies months beyond the event's duration comes from a mistake that has been put right since, such as
    // milliseconds for seconds. Otherwise a shorter duration in a new document leaves a running event as it is.
    void ShortenIfImpossible(const Entrant& event) {
        if (!HasPeriod(event.id)) return;
        constexpr auto mistake = 100 * secondsPerDay;
        const auto duration = ConfigOf(event).duration;
        auto& period = saved_.data.at(event.id);
        if (period.endTime <= std::max(period.startTime, calendar_.now) + duration + mistake) return;
        period.endTime = std::max(period.startTime, calendar_.localMidnight) + duration;
        changes_.push_back({Schedule, event.id, period});
    }

    void BeginIfDue(Entrant& event) {
        if (event.isRunning || !HasPeriod(event.id)) return;
        auto& period = saved_.data.at(event.id);
        if (period.startTime > calendar_.now && !period.isStarted) return;  // a clock correction doesn't undo a start
        event.isRunning = true;
        const bool wasStarted = std::exchange(period.isStarted, true);
        changes_.push_back({wasStarted ? Resume : Start, event.id, period});
    }

    void FinishAndHandOn(Entrant& event) {
        event.isRunning = false;
        changes_.push_back({Finish, event.id, saved_.data.extract(event.id).mapped()});
        for (auto& follower : calendar_.events)
            if (MayBeScheduled(follower) && ConfigOf(follower).beforeEventId == event.id) SchedulePeriod(follower);
    }

    void SchedulePeriod(Entrant& event) {
        auto& config = ConfigOf(event);
        const auto start = calendar_.localMidnight + (finished_.contains(&event) ? config.delay : 0);
        auto& period = saved_.data[event.id];
        if (!period.isStarted) period = {false, start, start + config.duration};
        changes_.push_back({Schedule, event.id, period});
        BeginIfDue(event);
    }

    EventCalendar calendar_;
    const GameEventConfigSettings& settings_;
    GameEventUserData saved_;
    std::set<Entrant*> finished_;  // in the calendar's order
    std::vector<EventChange> changes_;
};

}  // namespace

void GameEventConfigSettings::Fields(RecordFields& field) {
    std::optional<decltype(settings)> listed;
    if (!field.Reading()) listed = settings;
    field("settings", listed, MapForm::Object);
    field.LeaveOut(areAllOff);
    areAllOff = listed && listed->empty();
    settings = std::move(listed).value_or(decltype(settings)());
    if (!field.Reading()) return;
    for (auto& [id, event] : settings)
        if (!settings.contains(event.beforeEventId)) Slips::NoteUnknown(event.beforeEventId);
}

// An event without a duration would end as soon as it begins.
void GameEventConfigSettings::Sift(const Sieve& sieve) {
    sieve.Keep("settings", settings,
               [](auto& entry) { return entry.second.startSector == 0 || entry.second.duration > 0; });
}

bool IsEventUnlocked(const GameEventConfig& config, int totalOpenSectors) {
    return config.startSector != 0 && totalOpenSectors >= config.startSector;
}

std::vector<EventChange> PlanEvents(const EventCalendar& calendar, const GameEventConfigSettings& settings,
                                    const GameEventUserData& saved) {
    return Planner(calendar, settings, saved).Plan();
}

}  // namespace mapwright
