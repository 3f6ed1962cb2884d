#pragma once
#include "features/events/IRuntimeEvent.h"
#include "features/events/RuntimeGameEventInfo.h"

namespace mapwright {

class FinishLevelCommand;
class GameStateDataLayer;
class IntervalTickService;
class TimeService;

// Carries out what `PlanEvents` says: when the scene starts, and every second until the level is finished. A running
// event counts as an active runtime feature. An event that fails is reported in the log and left out for the rest of
// the scene; its saved period stays, unless the event failed in `Finish`.
class GameEventManager : public IGameplayFeature {
public:
    struct Services {
        RuntimeGameEventInfo& info;
        RuntimeFeaturesComposer& features;
        GameStateDataLayer& gameState;
        const TimeService& time;
        IntervalTickService& ticks;
        FinishLevelCommand& finishLevel;
        SaveService& saves;
    };
    GameEventManager(std::vector<IRuntimeEvent*> events, const Services& services);

    void Initialize() override;
    void Tick() override;
    void Dispose() override;

    // The available events that the schedule lists, ordered by the sector that unlocks them.
    const std::vector<IRuntimeEvent*>& AllRuntimeEvents() const { return events_; }
    bool IsRunning(const IRuntimeEvent& event) const { return services_.features.IsFeatureActive(event); }
    bool IsEventUnlocked(const IRuntimeEvent& event) const;

    Event<IRuntimeEvent&> EventStart;   // it has started or resumed
    Event<IRuntimeEvent&> EventFinish;  // before its follower starts

private:
    const GameEventConfig& ConfigOf(const IRuntimeEvent& event) const;
    EventCalendar Calendar() const;
    void TakeBackPeriods();
    void LetFollowersWait(std::string_view id);
    void OnEachSecondPassed();
    void CarryOut(const EventChange& change, IRuntimeEvent& event);
    bool Try(IRuntimeEvent& event, void (IRuntimeEvent::*operation)());

    const Services services_;
    std::vector<IRuntimeEvent*> events_, initialized_;
    Scope watching_;
};

}  // namespace mapwright
