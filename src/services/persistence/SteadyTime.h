#pragma once
#include "services/persistence/SaveSlot.h"

namespace mapwright {

class TimeService;

// Keeps a wrong clock out of the game. A device whose battery was empty may wake up years ago, and a slip of the finger
// sets it years ahead: then the game's time goes on from where it was left, whole days beside the device's clock, so
// that midnight stays midnight. As soon as the clock is right again, the game follows it as if nothing had been.
class SteadyTime {
public:
    SteadyTime(SaveService& saves, TimeService& time);

    void StartLogic();  // a map is played, so from now on its time is saved

private:
    struct Record {
        std::int64_t lastTime = 0;  // of the game when it was last played, in Unix seconds
        std::int64_t lead = 0;      // of the game's time over the device's clock then

        void Fields(RecordFields& field);
    };

    void GoOn();
    bool IsBorneOut() const;
    std::int64_t FindLead(std::int64_t deviceTime) const;

    const SaveService& saves_;
    TimeService& time_;
    std::int64_t lead_ = 0;
    SaveSlot<Record> data_;
};

}  // namespace mapwright
