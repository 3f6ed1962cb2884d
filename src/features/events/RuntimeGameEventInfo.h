#pragma once
#include <optional>

#include "features/events/EventSchedule.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

class Files;
struct KwoWrapperGameConfig;

// The schedule and the saved periods: which event runs when. It doesn't depend on the events, so they can use it, and a
// scene without a `GameEventManager` may bind it alone.
class RuntimeGameEventInfo {
public:
    RuntimeGameEventInfo(const KwoWrapperGameConfig& config, const Files& files, SaveService& saves);

    const GameEventConfigSettings& Settings() const { return settings_; }
    GameEventUserData& Data() { return *data_; }
    // The previous period of each event, which may have to continue: a wrong clock may have ended it or, if it is still
    // marked as started, moved it or begun it too early.
    GameEventUserData& Before() { return *before_; }

    bool IsEventStarted(std::string_view id) const;
    std::optional<std::int64_t> TryGetEventEndTime(std::string_view id) const;
    // If the event isn't scheduled yet, returns the end of its predecessor.
    std::optional<std::int64_t> TryGetEventStartTime(std::string_view id) const;

private:
    const GameEventData* PeriodOf(std::string_view id) const;

    GameEventConfigSettings settings_;
    SaveSlot<GameEventUserData> data_, before_;
};

}  // namespace mapwright
