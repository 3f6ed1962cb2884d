// Plays a level automatically from a new save and reports how it went: play_level "Level 1" [minutes] [levels finished
// before] [minutes for a chest]
#include <cstdio>

#include "Arguments.h"
#include "debug/AutoPlayer.h"
#include "engine/data/TemporaryFolder.h"

using namespace mapwright;

int main(int count, char** words) {
    Arguments arguments(count, words);
    const auto name = arguments.Next<std::string>().value_or("Level 1");
    const double minutes = arguments.Next<double>().value_or(180);
    const auto finishedBefore = arguments.Next<int>(0);
    const auto minutesPerChest = arguments.Next<double>();
    arguments.End();
    if (!LevelsSettings::Find(GameSettings::Load(Files()).levels.mainLevels, name)) arguments.Refuse(name);
    TemporaryFolder data;
    LevelWithoutWindow level(name, Files(data.Path()), finishedBefore);
    AutoPlayer player(level);
    if (minutesPerChest) player.secondsPerChest = 60 * *minutesPerChest;
    const bool isFinished = player.Play(60 * minutes);
    std::fputs(player.Report().c_str(), stdout);
    std::printf("%s, with %lld coins\n", isFinished ? "The level is finished" : "The level isn't finished",
                static_cast<long long>(level.Coins()));
    return isFinished ? 0 : 1;
}
