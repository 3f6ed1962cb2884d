#include "engine/base/Time.h"

#include <chrono>
#include <cmath>
#include <ctime>
#include <optional>

namespace mapwright {
namespace {
// Clocks set by hand count whole nanoseconds, rounded up, so that sixty frames add up to a full second.
constexpr std::int64_t perSecond = 1'000'000'000;
std::optional<std::int64_t> byHand;

std::int64_t ToNanoseconds(double seconds) {
    const double whole = std::floor(seconds);
    return static_cast<std::int64_t>(whole) * perSecond +
           static_cast<std::int64_t>(std::ceil((seconds - whole) * perSecond));
}
double SecondsByHand() {
    return static_cast<double>(*byHand / perSecond) + static_cast<double>(*byHand % perSecond) / perSecond;
}
}  // namespace

void SetClocksByHand(double unixSeconds) { byHand = ToNanoseconds(unixSeconds); }
void MoveClocks(double seconds) { byHand = byHand.value_or(ToNanoseconds(DeviceSeconds())) + ToNanoseconds(seconds); }

double UptimeSeconds() {
    if (byHand) return SecondsByHand();
#ifdef CLOCK_BOOTTIME
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
#else
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
#endif
}

double DeviceSeconds() {
    if (byHand) return SecondsByHand();
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

std::int64_t LocalOffsetAt(std::int64_t unixSeconds) {
    const std::time_t moment = unixSeconds;
    std::tm local{};
    localtime_r(&moment, &local);
    return local.tm_gmtoff;
}

}  // namespace mapwright
