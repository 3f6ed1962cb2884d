#pragma once

namespace mapwright {

class Cheats;
class SteadyTime;
class TimeService;

// The group "Time": what the game's clock shows, by how many days, hours and minutes it is ahead of the device's, and
// buttons that move it by a day, an hour or a minute.
void AddTimeControls(Cheats& cheats, TimeService& time, const SteadyTime& steady);

}  // namespace mapwright
