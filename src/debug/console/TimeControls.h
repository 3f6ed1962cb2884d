#pragma once

namespace mapwright {

class Cheats;
class SteadyTime;
class TimeService;

// Adds the group "Time". It shows the game's clock and how many days, hours and minutes that is ahead of the device's
// clock, with buttons that move it by a day, an hour or a minute.
void AddTimeControls(Cheats& cheats, TimeService& time, const SteadyTime& steady);

}  // namespace mapwright
