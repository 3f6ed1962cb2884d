#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization {
inline constexpr std::string_view HUD_OPENS_LATER = "hud_opens_later";
inline constexpr std::string_view PAUSE_TO_PAY = "pause_to_pay";
}  // namespace Constants::Localization

namespace Constants::Localization::SaveWarning {
inline constexpr std::string_view TITLE = "save_warning_title";
inline constexpr std::string_view BODY = "save_warning_body";
inline constexpr std::string_view OTHER_TITLE = "save_warning_other_title";
inline constexpr std::string_view OTHER_BODY = "save_warning_other_body";
}  // namespace Constants::Localization::SaveWarning

namespace Constants::Localization::GenericMessage {
inline constexpr std::string_view CONFIRMATION = "generic_message_confirmation";
inline constexpr std::string_view OK = "generic_message_ok";
inline constexpr std::string_view CANCEL = "generic_message_cancel";
}  // namespace Constants::Localization::GenericMessage

}  // namespace mapwright
