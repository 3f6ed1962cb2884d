#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::Hint {
inline constexpr std::string_view CHOOSE_REWARD = "excavations_screen_choose_reward";
}  // namespace Constants::Localization::Hint

namespace Constants::Localization::LostTreasures {
inline constexpr std::string_view REWARD_FREE = "lost_treasures_reward_choose_screen_free";
inline constexpr std::string_view DAILY_PURCHASE_LIMIT = "lost_treasures_shop_daily_limit";
inline constexpr std::string_view MILESTONES_COMPLETED = "quest_popup_completed";
}  // namespace Constants::Localization::LostTreasures

}  // namespace mapwright
