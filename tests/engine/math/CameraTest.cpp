#include "engine/math/Camera.h"

#include <gtest/gtest.h>

using namespace mapwright;

TEST(Camera, ShowsTheGroundSquashedByItsPitchAndFindsItsPlacesAgain) {
    Camera camera{.position = {3, 8, -5}, .size = 8, .pitch = 51.26f, .screen = {1080, 1920}};
    auto middle = camera.ScreenToGround(camera.screen / 2);
    EXPECT_NEAR(middle.x, 3, 1e-4);
    auto point = [&](Vec3 place) { return camera.WorldToScreen(place).point; };
    EXPECT_NEAR(point(middle).y, 960, 0.01);
    EXPECT_NEAR(point(middle + Vec3{1, 0, 0}).x - 540, 120, 0.01);
    EXPECT_NEAR(point(middle + Vec3{0, 0, 1}).y - 960, 120 * 0.78, 0.01);
    EXPECT_GT(point(middle + Vec3{0, 1, 0}).y, 960);
    EXPECT_GT(camera.WorldToScreen(middle + Vec3{0, 0, 1}).depth, camera.WorldToScreen(middle).depth);
    for (Vec2 screen : {Vec2{0, 0}, Vec2{1080, 17}, Vec2{200, 1900}}) {
        auto ground = camera.ScreenToGround(screen);
        EXPECT_NEAR(ground.y, 0, 1e-4);
        EXPECT_LT((point(ground) - screen).Length(), 0.01);
    }
}
