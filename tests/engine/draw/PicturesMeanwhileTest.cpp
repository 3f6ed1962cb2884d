#include "engine/draw/PicturesMeanwhile.h"

#include <gtest/gtest.h>

#include "HeadlessApplication.h"

namespace mapwright {
namespace {

TEST(PicturesMeanwhile, ALargeOneShowsAFrameLaterAndThenStays) {
    HeadlessApplication application;
    auto draws = [&, &painter = application.painter](const Picture& picture, float side) {
        painter.Begin({1080, 1920}, 1);
        painter.DrawPicture(picture, {0, 0, side, side});
        return !painter.List().Vertices().empty();
    };
    SetPicturesDrawnMeanwhile(true);
    auto coin = application.pictures.Load("Assets/Pictures/Resources/coin.svg", "test");
    EXPECT_TRUE(draws(coin, 60)) << "a small one is there at once";

    EXPECT_FALSE(draws(coin, 1000));
    application.loop.Step();
    for (int frame = 0; frame < 3; ++frame) {
        EXPECT_TRUE(draws(coin, 1000));
        application.loop.Step();
    }

    auto gone = application.pictures.Load("Assets/Pictures/Resources/crystal.svg", "test");
    EXPECT_FALSE(draws(gone, 1000));
    gone = {};
    application.loop.Step();  // nobody wants it any more

    SetPicturesDrawnMeanwhile(false);
    EXPECT_TRUE(draws(coin, 700));
}

TEST(PicturesMeanwhile, OneShownTwiceInAFrameGetsSharpToo) {
    HeadlessApplication application;
    const auto coin = application.pictures.Load("Assets/Pictures/Resources/coin.svg", "test");
    SetPicturesDrawnMeanwhile(true);
    auto widthAt = [&](float side) { return application.pictures.Pixels(coin, {side, side}).width; };
    const int small = widthAt(60);
    int width = small;
    for (int frame = 0; frame < 20; ++frame) {
        application.pictures.BeginFrame();
        for (int time = 0; time < 2; ++time) width = widthAt(90);
    }
    SetPicturesDrawnMeanwhile(false);
    EXPECT_EQ(width, small * 3 / 2);
}

}  // namespace
}  // namespace mapwright
