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

// Plays the game by a script of one command a line, without window and sound, as fast as it goes. The game is a process
// of its own, so that it can be killed and started again; its clock is set by hand and goes on where the last script in
// the same data folder left it.
//
// Beside the commands of the game there are `help`, `quit`, `kill`, `restart` and `clock SECONDS`, which moves the
// device's clock while the game is closed. Answers go to `output`. The first line that can't be done ends the script
// and is named on standard error; the exit code is then 1, as it is when the game breaks down while it quits.
// After `try`, a command that the game refuses is answered with "refused: " and why, and the script goes on.
int Drive(std::istream& script, std::ostream& output, const DriveSettings& settings,
          const std::function<void(Application&)>& startGame);

}  // namespace mapwright
