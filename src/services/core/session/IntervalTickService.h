#pragma once
#include "engine/flow/Loop.h"
#include "services/core/session/TimeService.h"

namespace mapwright {

class Container;

// Ticks once a second, by the time played or by the clock.
//
//     scope.Add(ticks.SecondTicks([this] { --lifeTime_; }));
//     scope.Add(ticks.ClockTicked.Connect([this](std::int64_t now) { if (now >= endTime_) Finish(); }));
class IntervalTickService {
public:
    explicit IntervalTickService(const TimeService& time);

    // Calls the handler a second from now, and then every second. It is for code that counts seconds of play: time in
    // the background doesn't count. Flows use `co_await Every(1)` instead.
    [[nodiscard]] Connection SecondTicks(std::function<void()> handler);

    // Raised in the first step of each new second of the TimeService, for code that waits for a point in time. All
    // listeners get it in the same step. After time in the background it is raised at once, and only once for all the
    // seconds missed.
    Event<std::int64_t> ClockTicked;

private:
    Connection watching_;
};

void InstallTicks(Container& scene);

}  // namespace mapwright
