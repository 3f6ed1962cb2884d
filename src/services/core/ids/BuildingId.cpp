#include "services/core/ids/BuildingId.h"

#include <cmath>

namespace mapwright {
namespace {

// 0, -1, 1, -2, 2 become 0, 1, 2, 3, 4.
std::uint32_t ZigZag(int value) {
    return (static_cast<std::uint32_t>(value) << 1) ^ static_cast<std::uint32_t>(value >> 31);
}

int FromZigZag(std::int64_t code) { return static_cast<int>(code % 2 == 0 ? code / 2 : -(code + 1) / 2); }

// The Cantor pairing of both coordinates.
std::uint32_t PositionHash(HexData hex) {
    auto a = ZigZag(hex.q), b = ZigZag(hex.r);
    auto sum = a + b;
    auto product = static_cast<std::int32_t>(sum * (sum + 1));
    return static_cast<std::uint32_t>(product >> 1) + b;
}

// Type ids are plain ASCII, so a byte is a character here.
std::uint32_t TextHash(std::string_view text) {
    std::uint32_t hash = 23;
    for (unsigned char character : text) hash = hash * 31 + character;
    return hash;
}

}  // namespace

BuildingId MakeBuildingId(HexData hex, std::string_view typeId) {
    auto bits = static_cast<std::uint64_t>(PositionHash(hex)) << 32 | TextHash(typeId);
    return static_cast<BuildingId>(bits);
}

std::optional<HexData> PositionOf(BuildingId id) {
    auto hash = static_cast<std::int64_t>(id) >> 32;
    if (hash < 0) return std::nullopt;
    auto diagonal = static_cast<std::int64_t>((std::sqrt(8.0 * static_cast<double>(hash) + 1) - 1) / 2);
    auto b = hash - diagonal * (diagonal + 1) / 2;
    return HexData{FromZigZag(diagonal - b), FromZigZag(b)};
}

}  // namespace mapwright
