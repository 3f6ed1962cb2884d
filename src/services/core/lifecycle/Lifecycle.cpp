#include "services/core/lifecycle/Lifecycle.h"

#include "engine/base/Log.h"

namespace mapwright {

void RunSteps(std::span<const LifecycleStep> steps, Container& scene, OnFailure onFailure) {
    for (auto& step : steps) try {
            step.run(scene);
        } catch (...) {
            Log::Failure(step.name, std::current_exception());
            if (onFailure == OnFailure::Stop) throw;
        }
}

}  // namespace mapwright
