#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::OfflineEarning {
inline constexpr std::string_view OFFLINE_TITLE_LEFT = "offline_earnings_popup_absent_text_left";
inline constexpr std::string_view OFFLINE_TITLE_RIGHT = "offline_earnings_popup_absent_text_right";
}  // namespace Constants::Localization::OfflineEarning

namespace Constants::Localization::Investor {
inline constexpr std::string_view BONUS_LABEL = "investor_bonus_text";
}  // namespace Constants::Localization::Investor

namespace Constants::Localization::Hud {
inline constexpr std::string_view BOOST_SPEED = "button_boost_text";
inline constexpr std::string_view BOOST_INCOME = "button_extra_boost_text";
inline constexpr std::string_view BOOST_SPEED_PARTICLE = "particle_speed_text";
inline constexpr std::string_view BOOST_INCOME_PARTICLE = "particle_income_text";
}  // namespace Constants::Localization::Hud

}  // namespace mapwright
