#include "engine/draw/PicturesOnWorkers.h"

#include <gtest/gtest.h>

#include "HeadlessApplication.h"

namespace mapwright {
namespace {

TEST(PicturesOnWorkers, ALargeOneIsRoughForAFrameAndThenStaysSharp) {
    HeadlessApplication application;
    // Draws the picture, and returns the width in pixels of the version that was used.
    auto draw = [&, &painter = application.painter](const Picture& picture, float side) {
        painter.Begin({1080, 1920}, 1);
        painter.DrawPicture(picture, {0, 0, side, side});
        const auto vertices = painter.List().Vertices();
        if (vertices.empty()) return 0.f;
        const auto [left, right] =
            std::ranges::minmax(vertices, {}, [](const DrawVertex& vertex) { return vertex.texel.x; });
        return right.texel.x - left.texel.x;
    };
    SetPicturesDrawnOnWorkers(true);
    auto coin = application.pictures.Load("Assets/Pictures/Resources/coin.svg", "test");
    EXPECT_EQ(draw(coin, 60), 60) << "a small one is there at once";

    EXPECT_EQ(draw(coin, 1000), 60);
    application.loop.Step();
    for (int frame = 0; frame < 3; ++frame) {
        EXPECT_EQ(draw(coin, 1000), 1000);
        application.loop.Step();
    }

    auto crystal = application.pictures.Load("Assets/Pictures/Resources/crystal.svg", "test");
    EXPECT_EQ(draw(crystal, 1000), 125) << "nothing else is there yet";
    EXPECT_EQ(draw(crystal, 900), 125) << "what another thread draws will do for this size too";
    application.loop.Step();
    EXPECT_EQ(draw(crystal, 900), 1000);

    auto gone = application.pictures.Load("Assets/Pictures/Resources/bread.svg", "test");
    draw(gone, 1000);
    gone = {};
    application.loop.Step();  // nobody wants it any more

    SetPicturesDrawnOnWorkers(false);
    EXPECT_GT(draw(coin, 300), 0);
}

TEST(PicturesOnWorkers, OneShownTwiceInAFrameGetsSharpToo) {
    HeadlessApplication application;
    const auto coin = application.pictures.Load("Assets/Pictures/Resources/coin.svg", "test");
    SetPicturesDrawnOnWorkers(true);
    auto widthAt = [&](float side) { return application.pictures.Pixels(coin, {side, side}).width; };
    const int small = widthAt(60);
    int width = small;
    for (int frame = 0; frame < 20; ++frame) {
        application.pictures.BeginFrame();
        for (int time = 0; time < 2; ++time) width = widthAt(90);
    }
    SetPicturesDrawnOnWorkers(false);
    EXPECT_EQ(width, small * 3 / 2);
}

}  // namespace
}  // namespace mapwright
