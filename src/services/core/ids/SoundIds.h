#pragma once
#include <string_view>

namespace mapwright {

// The id that stands for no sound.
namespace Constants::Sound {
inline constexpr std::string_view EMPTY = "empty";
}  // namespace Constants::Sound

// The mixer's groups, each with its own volume.
namespace Constants::Sound::MixerGroups {
inline constexpr std::string_view MUSIC = "musicVol";
inline constexpr std::string_view SFX = "sfxVol";
inline constexpr std::string_view BUILDINGS = "buildingsVol";
}  // namespace Constants::Sound::MixerGroups

// Sounds of the map.
namespace Constants::Sound::Buildings {
inline constexpr std::string_view CITY_COINS_NEW = "city_spawn_coins_new";
inline constexpr std::string_view LINE_CREATE = "line_select";
inline constexpr std::string_view LINE_SET = "line_set";
inline constexpr std::string_view LINE_REMOVE = "line_remove";
inline constexpr std::string_view VILLAGE_UPGRADE = "building_upgrade";
inline constexpr std::string_view ZONE_UNLOCK = "zone_unlock";
inline constexpr std::string_view HEX_WON = "hex_won";
inline constexpr std::string_view HEX_LOST = "hex_lost";
inline constexpr std::string_view HEX_TAKEN = "hex_taken";
inline constexpr std::string_view SHIP_LOOP = "ship_loop";
inline constexpr std::string_view RAILROAD_STATION = "railroad_station";
}  // namespace Constants::Sound::Buildings

// Sounds of the interface.
namespace Constants::Sound::UI {
inline constexpr std::string_view CLICK = "click";
inline constexpr std::string_view CLICK_ACTION = "click_action";
inline constexpr std::string_view REFUSED = "refused";
inline constexpr std::string_view SUBMENU_OPEN = "submenu_open";
inline constexpr std::string_view SMALL_POPUP_OPEN = "small_popup";
inline constexpr std::string_view GEMS_COLLECT_LOOP = "small_popup";
inline constexpr std::string_view SOFT_UPGRADE = "buy_upgrade";
inline constexpr std::string_view BUILDING_UPGRADE = "upgrade";
inline constexpr std::string_view CELL_OPEN = "cell_open";
inline constexpr std::string_view CELL_OPEN_BUILDING = "cell_open_building";
inline constexpr std::string_view CELL_OPEN_PORT = "cell_open_port";
inline constexpr std::string_view GOAL_REACHED = "goal_reached";
inline constexpr std::string_view CHEST_DROP = "chest_drop";
inline constexpr std::string_view CHEST_OPEN = "chest_open";
inline constexpr std::string_view CARD_FLY_FROM_CHEST = "card_fly_from_chest";
inline constexpr std::string_view CARD_ROTATION = "card_rotation";
inline constexpr std::string_view ITEM_CARD_OPEN = "item_card_open";
inline constexpr std::string_view ADVISOR_CARD_OPEN = "advisor_card_open";
inline constexpr std::string_view REWARD_CARD_SHOW = "reward_card_show";
inline constexpr std::string_view ITEM_DESCRIPTION = "item_description";
inline constexpr std::string_view ITEM_UPGRADE = "item_upgrade";
inline constexpr std::string_view COINS_COLLECT_SINGLE = "coins_collect_single";
inline constexpr std::string_view X2_SPEED = "x2_speed";
inline constexpr std::string_view X2_PROFIT = "x2_profit";
inline constexpr std::string_view CT_ROULETTE = "ct_roullete";
inline constexpr std::string_view LT_STONE_SHUFFLE = "lost_treasures_stone_shuffle";
inline constexpr std::string_view LT_STONE_BREAK = "lost_treasures_stone_break";
}  // namespace Constants::Sound::UI

}  // namespace mapwright
