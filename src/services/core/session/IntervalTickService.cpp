#include "services/core/session/IntervalTickService.h"

#include <utility>

#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

IntervalTickService::IntervalTickService(const TimeService& time) {
    watching_ = Loop::Current().On(StepPhase::Tick, [this, &time, last = time.GetCurrentTimeStamp()]() mutable {
        if (const auto now = time.GetCurrentTimeStamp(); std::exchange(last, now) != now) ClockTicked.Raise(now);
    });
}

Connection IntervalTickService::SecondTicks(std::function<void()> handler) {
    auto& loop = Loop::Current();
    return loop.On(StepPhase::Tick, [&loop, start = loop.StepCount(), handler = std::move(handler)] {
        if (const auto steps = loop.StepCount() - start; steps > 0 && steps % Loop::stepsPerSecond == 0) handler();
    });
}

void InstallTicks(Container& scene) {
    scene.Bind<IntervalTickService>();
    // The steps after this one start in a scene that has already had its first frame.
    AddStep(scene, Phase::StartLogic, "FirstTick", [](Lifecycle& lifecycle) {
        lifecycle.Tick();
        lifecycle.LateTick();
    });
}

}  // namespace mapwright
