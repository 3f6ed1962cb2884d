#include "engine/draw/Model.h"

#include <gtest/gtest.h>

#include "HeadlessApplication.h"

namespace mapwright {
namespace {

constexpr Color red{1, 0, 0, 1}, blue{0, 0, 1, 1};

class ModelTest : public testing::Test {
protected:
    std::span<const DrawVertex> Draw(const Model::View& view) {
        auto& painter = application.painter;
        painter.Begin({1000, 1000}, 1);
        painter.Within({{100, 0}, {0, 100}, {500, 500}}, [&] { model.Draw(painter, view); });
        return std::as_const(painter).List().Vertices();
    }

    HeadlessApplication application;
    // A long red body, and a small painted box ahead of it.
    Model model{{{.from = {-2, 0, -1}, .to = {0, 2, 1}, .color = red}, {.from = {0, 0, -0.5f}, .to = {1, 1, 0.5f}}}};
};

TEST_F(ModelTest, ThePartThatIsNearerCoversTheOtherFromEverySide) {
    for (float heading : {-150.f, -90.f, -30.f, 30.f, 90.f, 150.f}) {
        const auto vertices = Draw({.heading = heading, .paint = blue});
        const auto last = vertices[vertices.size() - 2].color;
        EXPECT_EQ(last.b > last.r, heading < 0) << heading;
    }
}

TEST_F(ModelTest, WhatLiesBeyondACutIsNotDrawn) {
    const auto vertices = Draw({.back = -0.5f, .front = 0.25f});
    auto [left, right] = std::ranges::minmax(vertices, {}, [](auto& vertex) { return vertex.position.x; });
    EXPECT_NEAR(left.position.x, 450, 1.5f);
    EXPECT_NEAR(right.position.x, 525, 1.5f);
    EXPECT_TRUE(Draw({.back = 1.5f}).empty());
}

}  // namespace
}  // namespace mapwright
