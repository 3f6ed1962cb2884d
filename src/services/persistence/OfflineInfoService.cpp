#include "services/persistence/OfflineInfoService.h"

#include "engine/flow/Loop.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/session/TimeService.h"

namespace mapwright {

MainOfflineTimeDataProvider::MainOfflineTimeDataProvider(SaveService& saves)
    : data_(saves, Constants::Database::OFFLINE_START_TIME) {}

OfflineInfoService::OfflineInfoService(IOfflineTimeDataProvider& provider, const TimeService& time)
    : provider_(provider), time_(time) {}

void OfflineInfoService::StartLogic() {
    if (provider_.OfflineStartTime() == 0) provider_.OfflineStartTime() = time_.GetCurrentTimeStamp();
    scope_.Start(StayPresent());
}

std::int64_t OfflineInfoService::TimeSinceOffline() const {
    if (OfflineStartTime() == 0) return 0;
    return std::max<std::int64_t>(time_.GetCurrentTimeStamp() - OfflineStartTime(), 0);
}

Flow<> OfflineInfoService::StayPresent() {
    while (true) {
        // If the device falls asleep within this frame, that is noticed before the next one, as an absence since now.
        const auto now = time_.GetCurrentTimeStamp();
        co_await EndOfFrame();
        provider_.OfflineStartTime() = now;
        co_await NextFrame();
    }
}

}  // namespace mapwright
