#pragma once
#include <cmath>
#include <cstdint>
#include <numbers>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace mapwright {

class RecordFields;

// Points are written as {"x", "y"}, but can also be read from a list, [10, 20], or from one number for both parts.
struct Vec2 {
    float x = 0, y = 0;
    void Fields(RecordFields& field);
    friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vec2 operator*(Vec2 a, float factor) { return {a.x * factor, a.y * factor}; }
    friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    friend Vec2 operator/(Vec2 a, float divisor) { return {a.x / divisor, a.y / divisor}; }
    Vec2& operator+=(Vec2 b) { return *this = *this + b; }
    Vec2& operator-=(Vec2 b) { return *this = *this - b; }
    friend bool operator==(Vec2, Vec2) = default;
    float SquaredLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(SquaredLength()); }
};

// A point or vector in the world: x is right, y up, z away from the viewer.
struct Vec3 {
    float x = 0, y = 0, z = 0;
    void Fields(RecordFields& field);
    friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vec3 operator*(Vec3 a, float factor) { return {a.x * factor, a.y * factor, a.z * factor}; }
    Vec3& operator+=(Vec3 b) { return *this = *this + b; }
    friend bool operator==(Vec3, Vec3) = default;
    float SquaredLength() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(SquaredLength()); }
};

inline Vec2 Rounded(Vec2 place) { return {std::round(place.x), std::round(place.y)}; }

inline float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
inline float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }

inline constexpr float degree = std::numbers::pi_v<float> / 180;  // in radians

// Returns a vector of length 1 in this direction, counterclockwise from the right.
inline Vec2 Towards(float degrees) { return {std::cos(degrees * degree), std::sin(degrees * degree)}; }

// Returns the distance from a point to the nearest point of the line between `start` and `end`.
float DistanceToLine(Vec2 point, Vec2 start, Vec2 end);

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    friend bool operator==(Rect, Rect) = default;
    bool Contains(Vec2 point) const {
        return point.x >= x && point.y >= y && point.x < x + width && point.y < y + height;
    }
    Vec2 Center() const { return {x + width / 2, y + height / 2}; }
};

// Red, green, blue and alpha from 0 to 1, not premultiplied. Stored as a text, such as "#9BD35A".
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    void Fields(RecordFields& field);
    friend bool operator==(Color, Color) = default;
    static constexpr Color FromHex(std::uint32_t rgb, float alpha = 1) {
        return {static_cast<float>((rgb >> 16) & 255) / 255, static_cast<float>((rgb >> 8) & 255) / 255,
                static_cast<float>(rgb & 255) / 255, alpha};
    }

    using Names = std::vector<std::pair<std::string, Color>>;
    static void SetNames(Names names);
    // Reads "#9BD35A", "#9BD35A80" with an alpha, or one of the names given to `SetNames`. An opacity may follow:
    // "#9BD35A 50%".
    static std::optional<Color> FromText(std::string_view text);
    std::string Text() const;
};

template <class T>
T Lerp(T from, T to, float t) {
    return from + (to - from) * t;
}
inline Color Lerp(Color from, Color to, float t) {
    return {Lerp(from.r, to.r, t), Lerp(from.g, to.g, t), Lerp(from.b, to.b, t), Lerp(from.a, to.a, t)};
}

}  // namespace mapwright
