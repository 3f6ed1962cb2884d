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

}  // namespace
}  // namespace mapwright
