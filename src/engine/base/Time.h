#pragma once
#include <cstdint>

namespace mapwright {

// Seconds on a clock that only runs forward: nobody can set it, and it also counts while the device sleeps.
double UptimeSeconds();

// The device's clock, which players can set. In Unix seconds.
double DeviceSeconds();

// For scripts and tests: after either call, both clocks stand still until the next one.
void SetClocksByHand(double unixSeconds);
void MoveClocks(double seconds);

// How far local time is ahead of UTC at that moment, in seconds.
std::int64_t LocalOffsetAt(std::int64_t unixSeconds);

}  // namespace mapwright
