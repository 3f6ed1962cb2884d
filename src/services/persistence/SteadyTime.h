#pragma once
#include "services/persistence/SaveSlot.h"

namespace mapwright {

class TimeService;

// Protects the game from a wrong clock. A device whose battery was empty may wake up years in the past, and a slip of
// the finger can set it years ahead. Then the game's time continues from where it stopped, and differs from the
// device's clock by whole days, so that midnight stays midnight. Once the clock is right again, the game follows it as
// if nothing had happened.
//
// A clock that is ahead by up to 1000 days is taken for an absence. If it later shows a moment within that absence,
// the player was never away, and the game's time goes back.
class SteadyTime {
public:
    SteadyTime(SaveService& saves, TimeService& time);

    void StartLogic();  // called when a map is played: from then on, the game's time is saved

    std::int64_t Lead() const { return lead_; }  // of the game's time over the device's clock, in seconds

private:
    struct Record {
        std::int64_t lastTime = 0;  // of the game when it was last played, in Unix seconds
        std::int64_t lead = 0;      // of the game's time over the device's clock then
        // The last absence of more than a day, in the game's time, or the last two if they lie close together.
        std::int64_t leftAt = 0, backAt = 0;
        std::int64_t lastLeftAt = 0;  // when the later one of them began

        void Fields(RecordFields& field);
    };

    void GoOn();
    std::int64_t LastPlayed() const;
    std::int64_t FindLead(std::int64_t deviceTime) const;
    bool IsLastAbsenceDoubtful() const;
    bool IsWithinLastAbsence(std::int64_t moment) const;
    void NoteAbsence(std::int64_t now);

    const SaveService& saves_;
    TimeService& time_;
    std::int64_t lead_ = 0;
    // When the game started, until the record notes that. It does so once a map is played, together with `lastTime`.
    std::optional<std::int64_t> cameBackAt_;
    SaveSlot<Record> data_;
};

}  // namespace mapwright
