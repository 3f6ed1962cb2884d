#include "services/persistence/SteadyTime.h"

#include <algorithm>
#include <cstdlib>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/SaveService.h"

namespace mapwright {
namespace {

constexpr std::int64_t summerTime = 60 * 60;
// A player who comes every day is never away for longer than this.
constexpr std::int64_t longestPause = secondsPerDay + 2 * usualCorrection;
// Time may seem to have gone back by this much, since clocks are corrected and people travel. It is two pauses, since
// two wrong clocks in a row may have been taken for pauses.
constexpr std::int64_t longestWayBack = 2 * longestPause;
constexpr std::int64_t longestAbsence = 1000 * secondsPerDay;
// If the player has played on for this long since an absence, they were truly away.
constexpr std::int64_t longestDoubt = 7 * secondsPerDay;
// The least that passes if the clock is ahead by more than the longest absence: enough for everything that a night
// brings, but too short to end events, which take days.
constexpr std::int64_t leastOfLongAbsence = secondsPerDay / 2;
// A clock without a battery starts in 1970, at 0 seconds, which some rules take for "never". So the game's time starts
// no earlier than this.
constexpr std::int64_t earliest = 365 * secondsPerDay;
// The main map's record of when the player last played isn't updated while they are on an event's map.
constexpr std::int64_t longestEvent = 10 * secondsPerDay;

bool IsBelievable(std::int64_t absence) { return absence >= -longestWayBack && absence <= longestAbsence; }

// Returns the whole days, in seconds, by which a moment has to be moved to lie within the day that begins at `first`.
std::int64_t DaysInto(std::int64_t first, std::int64_t moment) {
    const auto beyond = moment - first;
    return (beyond < 0 ? (secondsPerDay - 1 - beyond) / secondsPerDay : -(beyond / secondsPerDay)) * secondsPerDay;
}

// Returns the seconds that move `deviceTime` by whole days to the same local hour, even if only one of the two days has
// summer time.
std::int64_t AtTheSameHour(std::int64_t deviceTime, std::int64_t wholeDays) {
    return wholeDays + LocalOffsetAt(deviceTime) - LocalOffsetAt(deviceTime + wholeDays);
}

// Rounds down: on a device without a battery the lead grows by the time played, and that must not skip any hours.
std::int64_t ToWholeDays(std::int64_t lead) { return -DaysInto(-summerTime, lead); }

}  // namespace

void SteadyTime::Record::Fields(RecordFields& field) {
    constexpr std::int64_t most = 100'000'000'000;
    field("lastTime", lastTime, Limits{0, most});
    field("lead", lead, Limits{-most, most});
    field("leftAt", leftAt, Limits{0, most});
    field("backAt", backAt, Limits{0, most});
    field("lastLeftAt", lastLeftAt, Limits{0, most});
}

SteadyTime::SteadyTime(SaveService& saves, TimeService& time) : saves_(saves), time_(time), data_(saves, "steadyTime") {
    data_.AfterRestore([this] { GoOn(); });
    GoOn();
}

void SteadyTime::StartLogic() {
    data_.BeforeSave([this] {
        if (const auto back = std::exchange(cameBackAt_, std::nullopt)) NoteAbsence(*back);
        data_->lastTime = time_.GetCurrentTimeStamp() - time_.GetTimeOffset();
        data_->lead = lead_;
    });
}

void SteadyTime::GoOn() {
    const auto now = time_.GetCurrentTimeStamp();
    const auto deviceTime = now - time_.GetTimeOffset() - lead_;
    const auto lastPlayed = LastPlayed();
    // Older releases saved only the main map's record, which is used if the device's clock makes it plausible.
    if (data_->lastTime == 0 && std::abs(deviceTime - lastPlayed) < longestAbsence) data_->lastTime = lastPlayed;
    // A single number that was damaged must not move the whole game to another year.
    const bool isBorneOut = data_->lastTime > 0 && std::abs(data_->lastTime - lastPlayed) < longestEvent;
    const auto lead = isBorneOut ? FindLead(deviceTime) : std::max<std::int64_t>(DaysInto(earliest, deviceTime), 0);
    cameBackAt_ = isBorneOut ? std::optional(deviceTime + lead) : std::nullopt;
    if (lead == lead_) return;
    time_.OverrideApplicationTime(now + lead - lead_);
    lead_ = lead;
    Log::Info("SteadyTime", "The game's clock is {:+} days off the device's now", ToWholeDays(lead) / secondsPerDay);
}

// Returns when the player last played, according to the main map's record.
std::int64_t SteadyTime::LastPlayed() const {
    const auto record = Json::Parse(saves_.Read(Constants::Database::OFFLINE_START_TIME)).value_or(Json());
    return std::max<std::int64_t>(record["offlineStartTime"].AsInteger().value_or(0), 0);
}

// The clock may be right now, or as wrong as before: the shorter of the two absences is taken to be true. But if a
// right clock would mean that time has gone back by more than a pause, the clock is still wrong, so that a player who
// lives with a wrong clock is paid for each absence.
std::int64_t SteadyTime::FindLead(std::int64_t deviceTime) const {
    const auto absence = [&](std::int64_t lead) {
        const auto moment = deviceTime + lead;
        return moment - (IsWithinLastAbsence(moment) ? data_->leftAt : data_->lastTime);
    };
    const auto asBefore = AtTheSameHour(deviceTime, ToWholeDays(data_->lead));
    const bool isAway = absence(0) < -longestPause && IsBelievable(absence(asBefore));
    const auto likely = !isAway && std::abs(absence(0)) <= std::abs(absence(asBefore)) ? 0 : asBefore;
    // If the clock is as wrong as before, the game's time doesn't go back: otherwise a device that starts at the same
    // date each time would repeat the same minutes again and again.
    if (const auto away = absence(likely); IsBelievable(away))
        return likely == 0 ? 0 : likely - std::min<std::int64_t>(away, 0);
    const bool isAhead = absence(0) > 0;
    const auto first = data_->lastTime + (isAhead ? leastOfLongAbsence : 1 - secondsPerDay);
    return AtTheSameHour(deviceTime, DaysInto(first, deviceTime));
}

bool SteadyTime::IsLastAbsenceDoubtful() const {
    return data_->backAt - data_->leftAt <= longestAbsence && data_->lastTime < data_->backAt + longestDoubt;
}

// If this is true, there was no absence: the clock was ahead.
bool SteadyTime::IsWithinLastAbsence(std::int64_t moment) const {
    return IsLastAbsenceDoubtful() && moment >= data_->leftAt - longestWayBack &&
           moment < data_->backAt - usualCorrection;
}

// A clock may still be ahead the next day, or further ahead. So an absence after a doubtful one is joined with it, but
// not with earlier ones: otherwise a player who comes every other day would never have been truly away.
void SteadyTime::NoteAbsence(std::int64_t now) {
    if (IsWithinLastAbsence(now)) {
        data_->lastLeftAt = data_->leftAt;
    } else {
        if (now - data_->lastTime < longestPause) return;
        const auto leftBefore = std::max(data_->leftAt, data_->lastLeftAt);
        const bool isAdded = IsLastAbsenceDoubtful() && now - leftBefore <= longestAbsence;
        data_->leftAt = isAdded ? leftBefore : data_->lastTime;
        data_->lastLeftAt = data_->lastTime;
    }
    data_->backAt = now;
}

}  // namespace mapwright
