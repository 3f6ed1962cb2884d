#include "features/events/GameEventManager.h"

#include "engine/base/Log.h"
#include "services/core/session/IntervalTickService.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/SaveService.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {

GameEventManager::GameEventManager(std::vector<IRuntimeEvent*> events, const Services& services)
    : services_(services), events_(std::move(events)) {
    std::erase_if(events_, [&](auto* event) { return !services.info.Settings().settings.contains(event->Id()); });
    std::ranges::stable_sort(events_, {}, [this](auto* event) { return ConfigOf(*event).startSector; });
}

void GameEventManager::Initialize() {
    TakeBackPeriods();
    for (auto* event : std::vector(events_))
        if (Try(*event, &IRuntimeEvent::Initialize)) initialized_.push_back(event);
    auto& periods = services_.info.Data().data;
    for (auto* event : events_)
        if (auto period = periods.find(event->Id()); period != periods.end())
            event->SetTime(period->second.startTime, period->second.endTime);

    watching_.Add(services_.finishLevel.LevelFinished.Connect([this] { watching_.End(); }));
    watching_.Add(services_.ticks.ClockTicked.Connect([this] { OnEachSecondPassed(); }));
    OnEachSecondPassed();
}

// If a wrong clock has ended or moved a period, it continues as soon as a scene starts within its original time.
void GameEventManager::TakeBackPeriods() {
    const auto now = services_.time.GetCurrentTimeStamp();
    auto& periods = services_.info.Data().data;
    auto& before = services_.info.Before().data;
    for (auto* event : events_) {
        const auto found = before.find(event->Id());
        if (found == before.end() || found->second.startTime > now || found->second.endTime <= now) continue;
        auto& [id, period] = *found;
        const auto next = periods.find(id);
        const bool hasNextBegun = next != periods.end() && next->second.isStarted;
        if (!period.isStarted && !event->TakeBackEnd(hasNextBegun)) continue;
        periods[id] = {true, period.startTime, period.endTime};
        LetFollowersWait(id);
        before.erase(found);
    }
}

// Events take turns, so a follower's future period is dropped. If a wrong clock had already begun it, it continues when
// its turn comes.
void GameEventManager::LetFollowersWait(std::string_view id) {
    auto& periods = services_.info.Data().data;
    for (auto* event : events_) {
        const auto next = periods.find(event->Id());
        const bool isFollower = next != periods.end() && ConfigOf(*event).beforeEventId == id;
        if (!isFollower || next->second.startTime <= services_.time.GetCurrentTimeStamp()) continue;
        if (next->second.isStarted) services_.info.Before().data[next->first] = next->second;
        periods.erase(next);
    }
}

void GameEventManager::Tick() {
    for (auto* event : events_)
        if (IsRunning(*event)) event->Tick();
}

void GameEventManager::Dispose() {
    watching_.End();
    for (auto* event : initialized_) Try(*event, &IRuntimeEvent::Dispose);
}

bool GameEventManager::IsEventUnlocked(const IRuntimeEvent& event) const {
    return std::ranges::count(events_, &event) > 0 && event.CanBeEnabled() &&
           mapwright::IsEventUnlocked(ConfigOf(event), services_.gameState->totalOpenSector);
}

const GameEventConfig& GameEventManager::ConfigOf(const IRuntimeEvent& event) const {
    return services_.info.Settings().settings.find(event.Id())->second;
}

EventCalendar GameEventManager::Calendar() const {
    EventCalendar calendar{services_.time.GetCurrentTimeStamp(), services_.time.GetLocalMidnight(),
                           services_.gameState->totalOpenSector};
    for (auto* event : events_)
        calendar.events.push_back({std::string(event->Id()), event->CanBeEnabled(), IsRunning(*event)});
    return calendar;
}

void GameEventManager::OnEachSecondPassed() {
    const auto changes = PlanEvents(Calendar(), services_.info.Settings(), services_.info.Data());
    for (auto& change : changes)
        if (auto event = std::ranges::find(events_, change.id, &IRuntimeEvent::Id); event != events_.end())
            CarryOut(change, **event);
    if (!changes.empty()) services_.saves.Commit();
}

// The calendar's record changes first, so that an event that commits by itself saves both sides of the change.
void GameEventManager::CarryOut(const EventChange& change, IRuntimeEvent& event) {
    using enum EventChange::Kind;
    auto& periods = services_.info.Data().data;
    auto& before = services_.info.Before().data;
    if (change.kind == Finish) {
        periods.erase(change.id);
        before[change.id] = {false, change.period.startTime, change.period.endTime};
        Try(event, &IRuntimeEvent::Finish);
        services_.features.CountAsActive(event, false);
        return EventFinish.Raise(event);
    }
    auto& period = periods[change.id];
    if (period.isStarted && period.startTime != change.period.startTime) before[change.id] = period;
    period = change.period;
    event.SetTime(change.period.startTime, change.period.endTime);
    if (change.kind == Schedule) return;
    const auto last = before.find(change.id);
    const bool isUnfinished = change.kind == Resume || (last != before.end() && last->second.isStarted);
    if (change.kind == Start && isUnfinished) before.erase(last);
    if (Try(event, isUnfinished ? &IRuntimeEvent::Resume : &IRuntimeEvent::Start)) {
        services_.features.CountAsActive(event, true);
        EventStart.Raise(event);
    } else if (change.kind == Start) {
        periods[change.id].isStarted = false;
    }
}

bool GameEventManager::Try(IRuntimeEvent& event, void (IRuntimeEvent::*operation)()) {
    try {
        (event.*operation)();
        return true;
    } catch (const std::exception& failure) {
        Log::Error("GameEventManager", "The event {} is unavailable: {}", event.Id(), failure.what());
        std::erase(events_, &event);
        return false;
    }
}

}  // namespace mapwright
