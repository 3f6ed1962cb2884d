#include "debug/console/TimeControls.h"

#include <fmt/chrono.h>

#include "debug/console/Cheats.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/SteadyTime.h"

namespace mapwright {
namespace {

// The days, hours or minutes of an offset, with the sign of the whole offset.
struct OffsetPart {
    const char* label;
    std::int64_t seconds, inNextPart;
    std::int64_t Of(std::int64_t offset) const { return offset / seconds % inNextPart; }
};
constexpr OffsetPart parts[] = {{"Day offset", secondsPerDay, std::numeric_limits<std::int64_t>::max()},
                                {"Hours offset", 60 * 60, 24},
                                {"Minutes offset", 60, 60}};

std::string CurrentTime(const TimeService& time) {
    const std::time_t now = time.GetCurrentTimeStamp();
    std::tm local{};
    localtime_r(&now, &local);
    return fmt::format("Current Time: {:%Y-%m-%d %H:%M:%S %z}", local);
}

}  // namespace

void AddTimeControls(Cheats& cheats, TimeService& time, const SteadyTime& steady) {
    const auto offset = [&time, &steady] { return time.GetTimeOffset() + steady.Lead(); };
    cheats.Add("Time", {{"Current Time", cheat::Label([&time] { return CurrentTime(time); })}});
    for (auto& part : parts)
        cheats.Add("Time", {{part.label, cheat::Selector(part.Of(offset()), [&part, &time, offset](int way) {
                                 time.MoveTimeOffset(way * part.seconds);
                                 return part.Of(offset());
                             })}});
}

}  // namespace mapwright
