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
inline constexpr std::string_view CONSENT_WITHDRAWN = "settings_popup_consent_withdrawn";
}  // namespace Constants::Localization::Settings

namespace Constants::Localization::Hint {
inline constexpr std::string_view PAGE_NOT_AVAILABLE = "page_not_available";
}  // namespace Constants::Localization::Hint

namespace Constants::Localization::RocketWindow {
inline constexpr std::string_view GOALS_PROGRESS = "rocket_window_goals_progress";
}  // namespace Constants::Localization::RocketWindow

}  // namespace mapwright
