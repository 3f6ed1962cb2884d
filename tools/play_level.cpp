// Plays a level by itself from a new save and tells how it went: play_level "Level 1" [minutes] [levels finished
// before] [minutes for a chest]
#include <cstdio>
#include <cstdlib>

#include "debug/AutoPlayer.h"
#include "engine/data/TemporaryFolder.h"

using namespace mapwright;

int main(int count, char** arguments) {
    TemporaryFolder data;
    LevelWithoutWindow level(count > 1 ? arguments[1] : "Level 1", Files(data.Path()),
                             count > 3 ? std::optional(std::atoi(arguments[3])) : std::nullopt);
    AutoPlayer player(level);
    if (count > 4) player.secondsPerChest = 60 * std::atof(arguments[4]);
    const bool isFinished = player.Play(60 * (count > 2 ? std::atof(arguments[2]) : 180));
    std::fputs(player.Report().c_str(), stdout);
    std::printf("%s, with %lld coins\n", isFinished ? "The level is finished" : "The level isn't finished",
                static_cast<long long>(level.Coins()));
    return isFinished ? 0 : 1;
}
