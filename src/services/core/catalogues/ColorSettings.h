#pragma once
#include <array>

#include "engine/math/Geometry.h"
#include "services/core/resources/Rarity.h"

namespace mapwright::ColorSettings {

// Both are for text on a dark or coloured background.
inline constexpr Color insufficientResourcesColor = Color::FromHex(0xFFB3A3);
inline constexpr Color enoughResourcesColor = Color::FromHex(0xFFFFFF);

// One colour for each rarity, in the order of their numbers.
using RarityColors = std::array<std::uint32_t, 5>;
inline constexpr RarityColors headerColors = {0xADA9CA, 0x4E78F2, 0xC960FE, 0xFFB000, 0x72B946};
inline constexpr RarityColors lightThemeColors = {0x8884A4, 0x4E78F2, 0xA33FD5, 0xFF9C00, 0x52A12C};
inline constexpr RarityColors darkThemeColors = {0xD8D8E8, 0x65C1FF, 0xE776FF, 0xFFDC00, 0xA1DC27};

constexpr Color ColorOf(Rarity rarity, const RarityColors& colors) {
    return Color::FromHex(colors.at(static_cast<std::size_t>(rarity)));
}
constexpr Color GetRarityHeaderColor(Rarity rarity) { return ColorOf(rarity, headerColors); }
constexpr Color GetRarityColorForLightTheme(Rarity rarity) { return ColorOf(rarity, lightThemeColors); }
constexpr Color GetRarityColorForDarkTheme(Rarity rarity) { return ColorOf(rarity, darkThemeColors); }

}  // namespace mapwright::ColorSettings
