#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Analytics::Income {
inline constexpr std::string_view ENEMIES = "enemies";
}  // namespace Constants::Analytics::Income

namespace Constants::Analytics::Enemies {
inline constexpr std::string_view VILLAGE_OPEN = "enemy_building_open";
inline constexpr std::string_view BUILDING_DESTROYED = "enemy_building_destroyed";
inline constexpr std::string_view BUILDING_REPAIRED = "enemy_building_repaired";
}  // namespace Constants::Analytics::Enemies

}  // namespace mapwright
