// All players have to be able to tell whose land is whose, and one man in twelve can't tell green from red.
#include <gtest/gtest.h>

#include <cmath>
#include <numeric>

#include "engine/data/Files.h"
#include "world/map/MapColorPainter.h"

namespace mapwright {
namespace {

using Vector = std::array<double, 3>;
using Matrix = std::array<Vector, 3>;

Vector operator*(const Matrix& matrix, const Vector& vector) {
    Vector product;
    for (std::size_t row = 0; row < 3; ++row)
        product[row] = std::inner_product(vector.begin(), vector.end(), matrix[row].begin(), 0.0);
    return product;
}

// What is left of red, green and blue light in eyes that lack one kind of cones.
const std::pair<std::string_view, Matrix> eyes[] = {
    {"all cones", {{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}}},
    {"no red", {{{0.1523, 1.0526, -0.2049}, {0.1145, 0.7863, 0.0992}, {-0.0039, -0.0481, 1.0520}}}},
    {"no green", {{{0.3673, 0.8606, -0.2280}, {0.2801, 0.6725, 0.0474}, {-0.0118, 0.0429, 0.9689}}}},
    {"no blue", {{{1.2555, -0.0767, -0.1788}, {-0.0784, 0.9308, 0.1476}, {0.0047, 0.6914, 0.3039}}}}};

// The colour as this eye sees it, in CIELAB, where colours that look alike lie close together.
Vector Seen(Color color, const Matrix& eye) {
    constexpr Matrix toXyz{{{0.4339, 0.3762, 0.1899}, {0.2126, 0.7152, 0.0722}, {0.0178, 0.1095, 0.8727}}};
    Vector light{color.r, color.g, color.b};
    for (double& part : light) part = part <= 0.04045 ? part / 12.92 : std::pow((part + 0.055) / 1.055, 2.4);
    light = eye * light;
    for (double& part : light) part = std::clamp(part, 0.0, 1.0);
    auto [x, y, z] = toXyz * light;
    for (double* part : {&x, &y, &z}) *part = *part > 0.008856 ? std::cbrt(*part) : 7.787 * *part + 16 / 116.0;
    return {116 * y - 16, 500 * (x - y), 200 * (y - z)};
}

std::vector<Color> ColorsOf(const CoreColorData& land) {
    auto colors = land.colors;
    colors.push_back(land.colorUnderBuilding);
    return colors;
}

void ExpectToldApart(const std::vector<Color>& one, const std::vector<Color>& other) {
    constexpr double alike = 7;
    for (auto& [name, eye] : eyes)
        for (Color left : one)
            for (Color right : other) {
                const auto a = Seen(left, eye), b = Seen(right, eye);
                EXPECT_GT(std::hypot(a[0] - b[0], a[1] - b[1], a[2] - b[2]), alike)
                    << name << ": " << left.Text() << " and " << right.Text();
            }
}

TEST(LandColors, AreToldFromLandForSaleAndFromRivalsByAllEyes) {
    const auto settings = MapColorSettings::Load(Files());
    auto notOwned = settings.closedTileColors;
    notOwned.push_back(settings.lockedTile);
    for (auto* palettes : {&settings.hexColors, &settings.playersColors})
        for (auto& land : *palettes) {
            SCOPED_TRACE(land.colorName);
            ExpectToldApart(ColorsOf(land), notOwned);
        }
    auto& owners = settings.playersColors;
    for (std::size_t one = 0; one < owners.size(); ++one)
        for (std::size_t other = one + 1; other < owners.size(); ++other) {
            SCOPED_TRACE(owners[one].colorName + " and " + owners[other].colorName);
            ExpectToldApart(ColorsOf(owners[one]), ColorsOf(owners[other]));
        }
}

}  // namespace
}  // namespace mapwright
