#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/data/Record.h"

namespace mapwright {

class Sieve;

// For moments and lengths of time, in seconds: their differences fit 32 bits as minutes.
inline constexpr Limits eventSeconds{0, 100'000'000'000};

struct GameEventConfig {
    std::int64_t duration = 0;
    std::int64_t delay = 0;     // from the day of its end to its next start, unless another event runs in between
    int startSector = 0;        // of all sectors ever opened; 0 keeps it locked
    std::string beforeEventId;  // the event that it follows
    bool isAnnounced = true;    // its button may count down to the next run

    void Fields(RecordFields& field) {
        field("delay", delay, eventSeconds);
        field("duration", duration, eventSeconds);
        field("startSector", startSector);
        field("beforeEventId", beforeEventId);
        field("isAnnounced", isAnnounced);
    }
};

struct GameEventConfigSettings {
    std::map<std::string, GameEventConfig, std::less<>> settings;
    bool areAllOff = false;  // as an empty list says

    void Sift(const Sieve& sieve);
    bool IsUsable() const { return areAllOff || !settings.empty(); }
    void Fields(RecordFields& field);
};

// A period that runs or waits.
struct GameEventData {
    bool isStarted = false;
    std::int64_t startTime = 0, endTime = 0;

    bool operator==(const GameEventData&) const = default;
    void Fields(RecordFields& field) {
        field("isStarted", isStarted);
        field("startTime", startTime, eventSeconds);
        field("endTime", endTime, eventSeconds);
    }
};

struct GameEventUserData {
    std::map<std::string, GameEventData, std::less<>> data;

    void Fields(RecordFields& field) { field("data", data); }
};

// All that the schedule depends on, beside the settings and the saved periods.
struct EventCalendar {
    struct Entrant {
        std::string id;  // one that the settings have
        bool canBeEnabled = true;
        bool isRunning = false;  // in this scene
    };

    std::int64_t now = 0, localMidnight = 0;
    int totalOpenSectors = 0;
    std::vector<Entrant> events;  // of those that are due together, the earlier ones come first
};

struct EventChange {
    enum class Kind { Schedule, Start, Resume, Finish };

    Kind kind;
    std::string id;
    GameEventData period;  // as it is saved from now on; a finished one is erased
};

bool IsEventUnlocked(const GameEventConfig& config, int totalOpenSectors);

// What is to happen now, in order: periods whose time has come begin, those that are over end and hand on to their
// followers, and then events that nothing holds back are scheduled. Every period is counted from local midnight.
std::vector<EventChange> PlanEvents(const EventCalendar& calendar, const GameEventConfigSettings& settings,
                                    const GameEventUserData& saved);

}  // namespace mapwright
