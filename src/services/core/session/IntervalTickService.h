#pragma once
#include "engine/flow/Loop.h"
#include "services/core/session/TimeService.h"

namespace mapwright {

class Container;

// What happens once a second.
//
//     scope.Add(ticks.SecondTicks([this] { --lifeTime_; }));
//     scope.Add(ticks.ClockTicked.Connect([this](std::int64_t now) { if (now >= endTime_) Finish(); }));
class IntervalTickService {
public:
    explicit IntervalTickService(const TimeService& time);

    // For what counts seconds of play: first a second from now, then every second. Time in the background doesn't
    // count. A flow has `co_await Every(1)` for this.
    [[nodiscard]] Connection SecondTicks(std::function<void()> handler);

    // For what waits for a time of the clock: all hear it together, in the first step in which the TimeService tells
    // another second. After the background that is at once, and once for all the seconds that were missed.
    Event<std::int64_t> ClockTicked;

private:
    Connection watching_;
};

void InstallTicks(Container& scene);

}  // namespace mapwright
