#pragma once
#include <filesystem>
#include <functional>
#include <iosfwd>

#include "engine/device/Screen.h"

namespace mapwright {

class Application;

struct DriveSettings {
    std::filesystem::path dataFolder;  // empty: a new one, removed afterwards
    std::uint64_t seed = 1;
    ScreenSettings screen = {.mode = ScreenMode::Headless};
};

// Plays the game from a script with one command per line, without window or sound, as fast as it can. The game runs in
// a process of its own, so that it can be killed and restarted; its clock is set by hand and continues where the last
// script in the same data folder left it.
//
// Besides the game's commands there are `help`, `quit`, `kill`, `restart` and `clock SECONDS`, which moves the device's
// clock while the game is closed. Answers go to `output`. The first line that can't be carried out ends the script and
// is named on standard error; the exit code is then 1, as it is when the game crashes while quitting.
// If the game refuses a command after `try`, the answer is "refused: " and the reason, and the script continues.
int Drive(std::istream& script, std::ostream& output, const DriveSettings& settings,
          const std::function<void(Application&)>& startGame);

}  // namespace mapwright
