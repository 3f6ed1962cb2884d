#include "engine/base/Log.h"
#include "engine/data/PlaceOfName.h"
#include "engine/flow/Commands.h"
#include "engine/widgets/Layouts.h"
#include "features/events/GameEventManager.h"
#include "features/events/ui/BattlePassWindowRewardElement.h"
#include "features/events/ui/EventUiInvoker.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/persistence/GameStateDataLayer.h"

namespace mapwright {
namespace {

// Announces events that start or finish while the scene runs. Events that run from its start aren't announced: code
// that needs them asks for them.
void StartCalendar(RuntimeFeaturesComposer& features, GameEventManager& events, Scope& scope) {
    features.ActivateFeature(events);
    scope.Add(events.EventStart.Connect([&](IRuntimeEvent& event) { features.FeatureEnable.Raise(event); }));
    scope.Add(events.EventFinish.Connect([&](IRuntimeEvent& event) { features.FeatureDisable.Raise(event); }));
}

// An event whose name is misspelt in the settings would never run.
void WarnOfUnknownEvents(RuntimeGameEventInfo& info, Container& scene) {
    const auto events = scene.GetAll<IRuntimeEvent>();
    for (auto& [id, config] : info.Settings().settings)
        if (std::ranges::count(events, id, &IRuntimeEvent::Id) == 0)
            Log::Warning("GameEventManager", "gameEventJson: there is no event \"{}\"{}", id, SeePlaceOf(id));
}

Json StateOf(const IRuntimeEvent& event, const GameEventManager& events, const RuntimeGameEventInfo& info) {
    const bool isScheduled = info.TryGetEventEndTime(event.Id()).has_value();
    if (!isScheduled) return Json::Object({{"state", events.IsEventUnlocked(event) ? "unscheduled" : "locked"}});
    return Json::Object({{"state", events.IsRunning(event) ? "running" : "waiting"},
                         {"startTime", event.StartTime},
                         {"endTime", event.EndTime}});
}

void AddEventCommands(GameEventManager& events, RuntimeGameEventInfo& info, GameStateDataLayer& gameState,
                      Commands& commands, Scope& scope) {
    scope.Add(commands.AddState("events", [&] {
        auto states = Json::Object();
        for (auto* event : events.AllRuntimeEvents()) states.Set(event->Id(), StateOf(*event, events, info));
        return states;
    }));
    scope.Add(
        commands.Add("total_sectors", "COUNT", [&](int count) { gameState->totalOpenSector = std::max(count, 1); }));
}

}  // namespace

void InstallEvents(Container& scene) {
    scene.Get<Layouts>().Register<BattlePassWindowRewardElement>();
    scene.Bind<RuntimeGameEventInfo>();
    scene.Bind<GameEventManager>();
    scene.Bind<EventUiInvoker::Services>();  // for invokers that need further services
    AddStep(scene, Phase::Initialize, "GameEventManager", StartCalendar);
    AddStep(scene, Phase::Initialize, anywhere, WarnOfUnknownEvents);
    AddStep(scene, Phase::StartLogic, anywhere, AddEventCommands);
}

// For tests: no event is known, so the calendar stays empty.
void LeaveOutTimedEvents(Container& scene) { scene.Bind<GameEventManager>(std::vector<IRuntimeEvent*>()); }

}  // namespace mapwright
