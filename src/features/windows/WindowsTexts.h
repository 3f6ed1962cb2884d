#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::Settings {
inline constexpr std::string_view CONSENT_WITHDRAWN = "settings_popup_consent_withdrawn";
}  // namespace Constants::Localization::Settings

namespace Constants::Localization::Hint {
inline constexpr std::string_view PAGE_NOT_AVAILABLE = "page_not_available";
}  // namespace Constants::Localization::Hint

namespace Constants::Localization::RocketWindow {
inline constexpr std::string_view GOALS_PROGRESS = "rocket_window_goals_progress";
}  // namespace Constants::Localization::RocketWindow

}  // namespace mapwright
