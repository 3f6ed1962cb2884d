#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::Settings {
inline constexpr std::string_view SETTINGS_HEADER = "settings_popup_name";
inline constexpr std::string_view SETTINGS_VIBRATION = "settings_popup_vibration";
inline constexpr std::string_view SETTINGS_SOUNDS = "settings_popup_sounds";
inline constexpr std::string_view SETTINGS_MUSIC = "settings_popup_music";
inline constexpr std::string_view SETTINGS_SUPPORT = "settings_popup_support";
inline constexpr std::string_view SETTINGS_PRIVACY = "settings_popup_privacy_policy";
inline constexpr std::string_view SETTINGS_WITHDRAW = "settings_popup_withdraw_consent";
}  // namespace Constants::Localization::Settings

namespace Constants::Localization::RocketWindow {
inline constexpr std::string_view GOALS_PROGRESS = "rocket_window_goals_progress";
}  // namespace Constants::Localization::RocketWindow

}  // namespace mapwright
