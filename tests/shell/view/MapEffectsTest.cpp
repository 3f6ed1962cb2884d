#include "shell/view/MapEffects.h"

#include <gtest/gtest.h>

#include "engine/data/TemporaryFolder.h"

namespace mapwright {
namespace {

struct MapEffectsTest : testing::Test {
    // Draws the effects at this time, and returns how many particles fly. Tests draw them only once in a while.
    std::size_t CountAt(double now, bool isBusy) {
        if (isBusy) effects.ShowBusy({2, 1}, building, now);
        batch.Clear();
        effects.AddTo({batch, camera, now});
        painter.Begin({1080, 1920}, 1);
        batch.Draw(painter, camera);
        return painter.List().Vertices().size() / 4;
    }

    TemporaryFolder folder;
    Files files{folder.Path(), "assets"};
    Atlas atlas;
    Pictures pictures{atlas, [this](std::string_view address) { return files.TryRead(address); }};
    Fonts fonts{atlas};
    Painter painter{pictures, fonts, atlas};
    MapEffects effects{files, pictures};
    WorldBatch batch;
    Camera camera;
    WorldSprite building{.picture = pictures.Load("Assets/Pictures/Buildings/sawmill.svg", "test")};
};

TEST_F(MapEffectsTest, ChimneysSmokeAsLongAsTheirBuildingIsBusy) {
    EXPECT_EQ(CountAt(100, false), 0u);
    EXPECT_GT(CountAt(101, true), 1u) << "as if it had always been watched";
    EXPECT_GT(CountAt(101.1, false), 0u) << "the last smoke drifts away";
    EXPECT_EQ(CountAt(110, false), 0u);
    EXPECT_GT(CountAt(111, true), 0u);
}

TEST_F(MapEffectsTest, DustSettles) {
    effects.Play("Dust", {}, 50);
    for (double early : {49.0, 49.9}) EXPECT_EQ(CountAt(early, false), 0u);
    EXPECT_GT(CountAt(50.1, false), 5u);
    EXPECT_EQ(CountAt(52, false), 0u);
}

}  // namespace
}  // namespace mapwright
