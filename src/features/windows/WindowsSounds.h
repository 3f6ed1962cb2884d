#pragma once
#include <string_view>

namespace mapwright::Constants::Sound::LevelEnd {
inline constexpr std::string_view ROCKET_LAUNCH = "rocket_launch";
inline constexpr std::string_view ROCKET_FLIGHT = "rocket_flight";
inline constexpr std::string_view LEVEL_UNLOCK = "level_unlock";
}  // namespace mapwright::Constants::Sound::LevelEnd
