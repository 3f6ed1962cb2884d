#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/data/Record.h"

namespace mapwright {

class Sieve;

// Limits for times and durations, in seconds. Any difference between two times, in minutes, fits into 32 bits.
inline constexpr Limits eventSeconds{0, 100'000'000'000};

struct GameEventConfig {
    std::int64_t duration = 0;
    std::int64_t delay = 0;     // from the day of its `Finish` to its next start, unless another event runs in between
    int startSector = 0;        // total of opened sectors, on all islands, that unlocks it; 0 keeps it locked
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
    bool areAllOff = false;  // set by an empty list

    void Sift(const Sieve& sieve);
    bool IsUsable() const { return areAllOff || !settings.empty(); }
    void Fields(RecordFields& field);
};

// A period of an event.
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

// What the schedule depends on besides the settings and the saved periods.
struct EventCalendar {
    struct Entrant {
        std::string id;  // has to be in the settings
        bool canBeEnabled = true;
        bool isRunning = false;  // in this scene
    };

    std::int64_t now = 0, localMidnight = 0;
    int totalOpenSectors = 0;
    std::vector<Entrant> events;  // events that are due at the same time are handled in this order
};

struct EventChange {
    enum class Kind { Schedule, Start, Resume, Finish };

    Kind kind;
    std::string id;
    GameEventData period;  // to be saved, or to be erased if the kind is `Finish`
};

bool IsEventUnlocked(const GameEventConfig& config, int totalOpenSectors);

// Returns what has to happen now, in order: periods that are due begin, periods that are over end and schedule their
// followers, and then events that nothing holds back are scheduled. Start times are counted from local midnight.
std::vector<EventChange> PlanEvents(const EventCalendar& calendar, const GameEventConfigSettings& settings,
                                    const GameEventUserData& saved);

}  // namespace mapwright
