#include "services/core/lifecycle/Lifecycle.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace mapwright {

Lifecycle& Lifecycle::Start(Container& container, const Composer& composer) {
    container.Keep(Lifecycle(composer.places));
    auto& lifecycle = container.Get<Lifecycle>();
    for (auto& install : composer.modules) install(container);
    container.Check();
    lifecycle.Run(Phase::Initialize, OnFailure::Stop);
    lifecycle.Run(Phase::StartLogic, OnFailure::Stop);
    return lifecycle;
}

void Lifecycle::Add(Phase phase, std::string_view place, Step step) {
    auto& order = places_[phase];
    const auto found = std::ranges::find(order, place);
    if (found == order.end())
        throw std::logic_error(fmt::format("The step of {} is in a phase that has no place \"{}\"", step.name, place));
    if (step.flow && phase != Phase::StartCore)
        throw std::logic_error(fmt::format("The step of {} is a flow, and only StartCore waits for those", step.name));
    steps_[phase].emplace(found - order.begin(), std::move(step));
}

Flow<> Lifecycle::StartCore() {
    for (auto& [place, step] : steps_[Phase::StartCore]) try {
            if (step.flow)
                co_await step.flow();
            else
                step.run();
        } catch (...) {
            Log::Failure(step.name, std::current_exception());
            co_return;
        }
}

void Lifecycle::Run(Phase phase, OnFailure onFailure) {
    for (auto& [place, step] : steps_[phase]) try {
            step.run();
        } catch (...) {
            Log::Failure(step.name, std::current_exception());
            if (onFailure == OnFailure::Stop) throw;
        }
}

}  // namespace mapwright
