#include "engine/math/Spline.h"

#include <gtest/gtest.h>

namespace mapwright {
namespace {

void ExpectNear(Vec3 actual, Vec3 expected, float distance = 1e-3f) {
    EXPECT_LT((actual - expected).Length(), distance) << actual.x << " " << actual.y << " " << actual.z;
}

TEST(Spline, PartsAreProportionalToLength) {
    const Spline line({{0, 0, 0}, {1, 0, 0}, {8, 0, 0}, {10, 0, 0}});
    EXPECT_NEAR(line.Length(), 10, 1e-3f);
    for (float part : {0.f, 0.05f, 0.3f, 0.77f, 1.f}) {
        ExpectNear(line.PointAt(part), {part * 10, 0, 0}, 0.02f);
        ExpectNear(line.DirectionAt(part), {1, 0, 0});
        EXPECT_NEAR(line.Nearest({part * 10, 1, -2}), part, 1e-3f);
    }
    ExpectNear(line.PointAt(1.5f), {10, 0, 0});
    EXPECT_NEAR(line.LengthBetween(0.9f, 0.2f), 7, 1e-3f);
    EXPECT_NEAR(line.LengthBetween(0.9f, 1.2f), 1, 1e-3f);
}

TEST(Spline, PiecesAreTurnedToFitAndShareTheirEnds) {
    const std::vector<std::vector<Vec3>> pieces = {
        {}, {{0, 0, 0}, {1, 0, 0}}, {{3, 0, 0}, {2, 0, 0}, {1.005f, 0, 0}}, {}, {{3, 0, 0}, {3, 0, 1}}};
    const std::vector<Vec3> knots = {{0, 0, 0}, {1, 0, 0}, {2, 0, 0}, {3, 0, 0}, {3, 0, 1}};
    EXPECT_EQ(BuildGlobalSpline(pieces).Knots(), knots);
}

TEST(Spline, AClosedLineGoesRound) {
    const Spline circle({{1, 0, 0}, {0, 0, 1}, {-1, 0, 0}, {0, 0, -1}}, Spline::Shape::Closed);
    EXPECT_NEAR(circle.Length(), 6.28f, 0.35f);
    for (int i = 0; i < 4; ++i) ExpectNear(circle.PointAt(static_cast<float>(i) / 4), circle.Knots()[i], 0.01f);
    ExpectNear(circle.PointAt(1.25f), {0, 0, 1}, 0.01f);
    ExpectNear(circle.PointAt(-0.25f), {0, 0, -1}, 0.01f);
    ExpectNear(circle.DirectionAt(0), {0, 0, 1}, 0.01f);
    EXPECT_NEAR(circle.Nearest({0, 0, -3}), 0.75f, 1e-3f);
    EXPECT_NEAR(circle.LengthBetween(0.75f, 1.25f), circle.Length() / 2, 1e-3f);
}

TEST(Spline, ALineWithoutLengthStillPointsSomewhere) {
    const Spline none, one({{1, 2, 3}}), twice({{1, 2, 3}, {1, 2, 3}}), round({{1, 2, 3}}, Spline::Shape::Closed);
    for (auto* line : {&none, &one, &twice, &round}) {
        EXPECT_FLOAT_EQ(line->DirectionAt(0.5f).Length(), 1);
        EXPECT_EQ(line->Nearest({}), 0);
        if (line != &none) ExpectNear(line->PointAt(0.5f), {1, 2, 3});
    }
}

}  // namespace
}  // namespace mapwright
