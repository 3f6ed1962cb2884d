// Plays a level by itself from a new save and tells how it went: play_level "Level 1" [minutes]
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <random>

#include "debug/AutoPlayer.h"

using namespace mapwright;

int main(int count, char** arguments) {
    auto data = std::filesystem::temp_directory_path() / fmt::format("play_level-{}", std::random_device{}());
    bool isFinished = false;
    {
        LevelWithoutWindow level(count > 1 ? arguments[1] : "Level 1", Files(data));
        AutoPlayer player(level);
        isFinished = player.Play(60 * (count > 2 ? std::atof(arguments[2]) : 180));
        std::fputs(player.Report().c_str(), stdout);
        std::printf("%s, with %lld coins\n", isFinished ? "The rocket is ready" : "The rocket isn't ready",
                    static_cast<long long>(level.Coins()));
    }
    std::filesystem::remove_all(data);
    return isFinished ? 0 : 1;
}
