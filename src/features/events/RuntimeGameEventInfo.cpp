#include "features/events/RuntimeGameEventInfo.h"

#include "services/core/ids/SaveIds.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {

RuntimeGameEventInfo::RuntimeGameEventInfo(const KwoWrapperGameConfig& config, const Files& files, SaveService& saves)
    : settings_(ReadTunedOrShipped<GameEventConfigSettings>(config, files, "gameEventJson",
                                                            &GameEventConfigSettings::IsUsable)),
      data_(saves, Constants::Database::GAME_EVENT_USER_DATA),
      before_(saves, "gameEventBefore") {}

const GameEventData* RuntimeGameEventInfo::PeriodOf(std::string_view id) const {
    const auto period = data_->data.find(id);
    return period == data_->data.end() ? nullptr : &period->second;
}

bool RuntimeGameEventInfo::IsEventStarted(std::string_view id) const {
    auto* period = PeriodOf(id);
    return period && period->isStarted;
}

std::optional<std::int64_t> RuntimeGameEventInfo::TryGetEventEndTime(std::string_view id) const {
    if (auto* period = PeriodOf(id)) return period->endTime;
    return std::nullopt;
}

std::optional<std::int64_t> RuntimeGameEventInfo::TryGetEventStartTime(std::string_view id) const {
    if (auto* period = PeriodOf(id)) return period->startTime;
    const auto config = settings_.settings.find(id);
    if (config == settings_.settings.end()) return std::nullopt;
    return TryGetEventEndTime(config->second.beforeEventId);
}

}  // namespace mapwright
