#pragma once

namespace mapwright {

class Cheats;
class TimeService;

// The group "Time": what the game's clock shows, and days, hours and minutes by which it can be moved.
void AddTimeControls(Cheats& cheats, TimeService& time);

}  // namespace mapwright
