#include "engine/Time.h"

#include <chrono>
#include <ctime>
#include <optional>

namespace mapwright {
namespace {
std::optional<double> secondsByHand;
}  // namespace

void SetClocksByHand(double unixSeconds) { secondsByHand = unixSeconds; }
void MoveClocks(double seconds) { secondsByHand = DeviceSeconds() + seconds; }

double UptimeSeconds() {
    if (secondsByHand) return *secondsByHand;
#ifdef CLOCK_BOOTTIME
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
#else
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
#endif
}

double DeviceSeconds() {
    if (secondsByHand) return *secondsByHand;
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

std::int64_t LocalOffsetAt(std::int64_t unixSeconds) {
    const std::time_t moment = unixSeconds;
    std::tm local{};
    localtime_r(&moment, &local);
    return local.tm_gmtoff;
}

}  // namespace mapwright
