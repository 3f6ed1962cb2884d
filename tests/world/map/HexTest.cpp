#include <gtest/gtest.h>

#include <set>

#include "world/map/HexLayout.h"

using namespace mapwright;

TEST(Hex, CoordinatesAddUpToZero) {
    EXPECT_EQ(Hex(2, -1).s, -1);
    EXPECT_THROW(Hex(1, 1, 1), std::invalid_argument);
    EXPECT_NO_THROW(FractionalHex(0.25, 0.25, 0));
    EXPECT_THROW(FractionalHex(0.3, 0.3, 0.3), std::invalid_argument);
}

TEST(Hex, TurnsThroughTheSixDirections) {
    for (int i = 0; i < 6; ++i) {
        Hex direction = Hex::Direction(i);
        EXPECT_EQ(direction.RotateLeft(), Hex::Direction((i + 1) % 6));
        EXPECT_EQ(direction.RotateRight(), Hex::Direction((i + 5) % 6));
        EXPECT_EQ(direction.Opposite(), direction * -1);
        EXPECT_EQ(Hex(4, 8).FindDirection(Hex(4, 8).Neighbor(i)), i);
    }
    EXPECT_EQ(Hex().FindDirection({2, 0}), -1);
    const std::pair<int, int> angles[] = {{-60, 5}, {30, 0}, {90, 2}, {150, 2}, {210, 4}, {360, 0}};
    for (auto [degrees, direction] : angles) EXPECT_EQ(Hex::FromRotation(degrees), Hex::Direction(direction));
    EXPECT_FLOAT_EQ(Hex::GetStartRadianForDirection(0), 5.7595863f);
    EXPECT_FLOAT_EQ(Hex::GetStartRadianForDirection(4), 1.5707964f);
    EXPECT_EQ(Hex::GetStartRadianForDirection(6), 0);
}

TEST(Hex, RingsAndSpiralsSurroundTheirCentre) {
    EXPECT_EQ(Hex::Ring({}, 1), (std::vector<Hex>{{-1, 1}, {0, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, 0}}));
    EXPECT_TRUE(Hex::Ring({3, 3}, 0).empty());
    Hex center{4, -7};
    auto spiral = Hex::Spiral(center, 2);
    EXPECT_EQ(std::set<int>({1, 2}), [&] {
        std::set<int> distances;
        for (Hex hex : spiral) distances.insert(center.Distance(hex));
        return distances;
    }());
    EXPECT_EQ(spiral.size(), 18u);
}

TEST(Hex, RoundsToTheNearestHex) {
    EXPECT_EQ(FractionalHex(0.5, 0.5, -1.0).HexRound(), Hex(0, 1));
    EXPECT_EQ(FractionalHex(1.5, -0.5, -1.0).HexRound(), Hex(2, -1));
    EXPECT_EQ(FractionalHex::HexLinedraw({2, 2}, {2, 2}), std::vector<Hex>{Hex(2, 2)});
    EXPECT_EQ(FractionalHex::HexLinedraw({0, 0}, {3, 0}), (std::vector<Hex>{{0, 0}, {1, 0}, {2, 0}, {3, 0}}));
}

TEST(HexLayout, FindsTheHexUnderEveryPoint) {
    for (Hex hex : Hex::Spiral({5, -3}, 6)) {
        EXPECT_EQ(hexLayout.PixelToHex(hexLayout.HexToPixel3(hex)).HexRound(), hex);
        for (Vec2 corner : hexLayout.PolygonCorners(hex)) {
            Vec2 middle = hexLayout.HexToPixel(hex);
            EXPECT_EQ(hexLayout.PixelToHex(middle + (corner - middle) * 0.99f).HexRound(), hex);
        }
    }
    Vec3 neighbour = hexLayout.HexToPixel3(Hex(0, 1));
    EXPECT_FLOAT_EQ(neighbour.x, 0.8660254f);
    EXPECT_FLOAT_EQ(neighbour.z, 1.5f);
}
