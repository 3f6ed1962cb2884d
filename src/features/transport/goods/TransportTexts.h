#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::PortWindow {
inline constexpr std::string_view PORT_INFO_WINDOW_HEADER = "port_info_popup_header";
inline constexpr std::string_view PORT_INFO_WINDOW_BODY = "port_info_popup_description";
}  // namespace Constants::Localization::PortWindow

namespace Constants::Localization::RailroadWindow {
inline constexpr std::string_view RAILROAD_INFO_WINDOW_HEADER = "railroad_info_popup_header";
inline constexpr std::string_view RAILROAD_INFO_WINDOW_BODY = "railroad_info_popup_description";
}  // namespace Constants::Localization::RailroadWindow

}  // namespace mapwright
