#pragma once
#include <functional>
#include <span>
#include <string_view>

#include "engine/flow/Container.h"

namespace mapwright {

// One step in the life of a scene: what is done with one of its services. Services rely on what was done before them,
// so a scene has its steps in tables whose order counts:
//
//     constexpr LifecycleStep initialize[] = {
//         {"WalletService", Make<WalletService>},
//         {"MapComposer", Call<MapComposer, &MapComposer::LoadLevel>},
//     };
struct LifecycleStep {
    std::string_view name;
    void (*run)(Container& scene);
};

template <class Service>
void Make(Container& scene) {
    scene.Get<Service>();
}

template <class Service, auto operation>
void Call(Container& scene) {
    std::invoke(operation, scene.Get<Service>());
}

// In a scene's ticks and at its end one failure must not stop the others.
enum class OnFailure { Stop, GoOn };

// A failing step is named in the log. With Stop its failure then goes to the caller.
void RunSteps(std::span<const LifecycleStep> steps, Container& scene, OnFailure onFailure);

}  // namespace mapwright
