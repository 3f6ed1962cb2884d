#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Analytics::SecretsOfTheSea {
inline constexpr std::string_view EVENT_NAME = "secrets_of_the_sea";
inline constexpr std::string_view IS_AVAILABLE = "event_is_available";
inline constexpr std::string_view SCREEN_OPEN = "event_screen_open";
inline constexpr std::string_view STARTED = "event_started";
inline constexpr std::string_view MILESTONE = "event_milestone";
inline constexpr std::string_view RESULT = "event_result";
}  // namespace Constants::Analytics::SecretsOfTheSea

// Names of milestones. A number follows those that end with an underscore.
namespace Constants::Analytics::SecretsOfTheSea::MilestoneType {
inline constexpr std::string_view QUEST_COMPLETED = "quest_completed_";
inline constexpr std::string_view CHEST_CLAIMED = "chest_claimed_";
inline constexpr std::string_view FINAL_CHEST_CLAIMED = "chest_claimed_final";
}  // namespace Constants::Analytics::SecretsOfTheSea::MilestoneType

namespace Constants::Analytics::SecretsOfTheSea::CompletionType {
inline constexpr std::string_view TIMER = "timer";
inline constexpr std::string_view FULL_COMPLETE = "full_complete";
}  // namespace Constants::Analytics::SecretsOfTheSea::CompletionType

}  // namespace mapwright
