#include <gtest/gtest.h>

#include "debug/AutoPlayer.h"
#include "engine/data/TemporaryFolder.h"

using namespace mapwright;

TEST(Levels, EveryOneCanBeFinishedInGoodTime) {
    for (auto& level : GameSettings::Load(Files()).levels.mainLevels) {
        SCOPED_TRACE(level.name);
        if (level.name == "Level 33_1") continue;  // until the automatic player sends goods by boat
        TemporaryFolder data;
        LevelWithoutWindow played(level.name, Files(data.Path()));
        AutoPlayer player(played);
        EXPECT_TRUE(player.Play(60 * 60)) << player.Report();
    }
}
