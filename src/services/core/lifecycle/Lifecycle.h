#pragma once
// How a module joins the game: its Install function binds the module's services, and adds steps that say what is done
// with them and when.
//
//     void InstallGoals(Container& scene) {
//         scene.Bind<GoalService>().As<IGoalService>();
//         AddStep(scene, Phase::Initialize, "GoalService", &GoalService::Initialize);
//         AddStep(scene, Phase::Tick, "GoalService", [](IGoalService& goals) { goals.Chain().Tick(); });
//         AddStep(scene, Phase::StartLogic, anywhere, [](Scope& scope, Commands& commands, GoalService& goals) {
//             scope.Add(commands.Add("open_level_chest", "", [&goals] { ExpectDone(goals.TryOpenChest()); }));
//         });
//     }
//
// A step is the only way to start a service that no other one needs. Its parameters are services; a Scope among them is
// the scene's, which ends before any service does. Install itself must not make anything that reads a saved record.
#include <functional>
#include <map>
#include <string_view>
#include <vector>

#include "engine/flow/Container.h"
#include "engine/flow/Flow.h"

namespace mapwright {

enum class Phase {
    Initialize,  // once; a step may use what the steps before it have set up
    StartLogic,  // once, when everything is initialized
    StartCore,   // once, while the scene already ticks; a step may be a flow, and the next one waits for it
    Tick,
    LateTick,
};

// The order of each phase, as names of places. Steps at one place run in the order of their modules.
using Places = std::map<Phase, std::vector<std::string_view>>;
// The place of steps that no other step relies on.
inline constexpr std::string_view anywhere = "anywhere";

using Module = std::function<void(Container&)>;
// Lists a feature's Install function as a module. It also declares the function, so that no header is needed.
#define FEATURE(install)          \
    [](Container& scene) {        \
        void install(Container&); \
        install(scene);           \
    }

// What a scene, or the application, is made of.
struct Composer {
    std::vector<Module> modules;
    Places places;
};

// The steps of one container, in their order. A failing step is named in the log.
class Lifecycle {
public:
    struct Step {
        std::string name;
        std::function<void()> run;
        std::function<Flow<>()> flow;  // instead of `run`
    };

    // Installs the modules, checks that they have all they need, and runs Initialize and StartLogic. The first step
    // that fails ends the start, and the caller gets its exception.
    static Lifecycle& Start(Container& container, const Composer& composer);

    explicit Lifecycle(Places places) : places_(std::move(places)) {}

    void Add(Phase phase, std::string_view place, Step step);  // throws if there is no such place

    Flow<> StartCore();
    // One failure doesn't stop the other steps.
    void Tick() { Run(Phase::Tick, OnFailure::GoOn); }
    void LateTick() { Run(Phase::LateTick, OnFailure::GoOn); }

private:
    enum class OnFailure { Stop, GoOn };
    void Run(Phase phase, OnFailure onFailure);

    Places places_;
    std::map<Phase, std::multimap<std::ptrdiff_t, Step>> steps_;  // by the number of their place
};

// A step that only creates its service, for services that start working in their constructor.
template <class Service>
void Make(Service&) {}

template <class Result, class First, class... Others>
void AddStep(Container& container, Phase phase, std::string_view place,
             std::function<Result(First&, Others&...)> function,
             std::source_location asker = std::source_location::current()) {
    Lifecycle::Step step{.name = place == anywhere ? TypeName<First>() : std::string(place)};
    if constexpr (std::is_same_v<Result, Flow<>>)
        step.flow = container.Inject(std::move(function), asker);
    else
        step.run = container.Inject(std::move(function), asker);
    container.Get<Lifecycle>().Add(phase, place, std::move(step));
}

template <class Result, class Service>
void AddStep(Container& container, Phase phase, std::string_view place, Result (Service::*operation)(),
             std::source_location asker = std::source_location::current()) {
    AddStep(container, phase, place, std::function<Result(Service&)>(operation), asker);
}

template <class Function>
void AddStep(Container& container, Phase phase, std::string_view place, Function function,
             std::source_location asker = std::source_location::current()) {
    using Signature = decltype(std::function(function));
    static_assert(!std::is_same_v<Function, Signature>, "A step takes one or more services, each by reference.");
    AddStep(container, phase, place, Signature(std::move(function)), asker);
}

}  // namespace mapwright
