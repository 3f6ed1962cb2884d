#pragma once
#include <string_view>

namespace mapwright {

// What happens to a timed event.
namespace Constants::Analytics::Event {
inline constexpr std::string_view EVENT_IS_AVAILABLE = "event_is_available";
inline constexpr std::string_view EVENT_SCREEN_OPEN = "event_screen_open";
inline constexpr std::string_view EVENT_STARTED = "event_started";
inline constexpr std::string_view EVENT_MILESTONE = "event_milestone";
inline constexpr std::string_view EVENT_RESULT = "event_result";
}  // namespace Constants::Analytics::Event

}  // namespace mapwright
