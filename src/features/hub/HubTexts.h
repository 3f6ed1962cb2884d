#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::Hub {
inline constexpr std::string_view SHRINE_DESCRIPTION = "hub_shrine_window_description";
inline constexpr std::string_view SHRINE_LEGEND_IS_NEXT = "hub_shrine_legend_is_next";
inline constexpr std::string_view WHERE_HAMMERS_COME_FROM = "hub_where_hammers_come_from";
inline constexpr std::string_view LIMIT = "hub_market_limit";
inline constexpr std::string_view SHOP_LOCKED = "hub_market_locked";
inline constexpr std::string_view REQUIRED_BUILDING_LEVEL = "hub_required_building_level";
inline constexpr std::string_view REQUIRED_BUILDING_TO_UPGRADE = "hub_required_building_to_upgrade";
inline constexpr std::string_view YOU_WILL_OPEN = "hub_you_will_open";
inline constexpr std::string_view NEW_BUILDING = "hub_new_building";
inline constexpr std::string_view MARKET_SOLD = "hub_market_sold";
inline constexpr std::string_view MINE_PER_HOUR = "hub_mine_per_hour";
inline constexpr std::string_view MINE_PROGRESS_BAR_DESCRIPTION = "hub_mine_progress_bar_description";
inline constexpr std::string_view HUB_TOWN_HALL_MINISTRY_LOCK = "hub_town_hall_ministry_lock";
inline constexpr std::string_view HUB_SHRINE_SUMMON = "hub_shrine_summon";
inline constexpr std::string_view ADVISOR_MINISTRY_APPOINTMENT_CONFIRMATION =
    "advisor_ministry_appointment_confirmation";
inline constexpr std::string_view ADVISOR_CITY_APPOINTMENT_CONFIRMATION = "advisor_city_appointment_confirmation";
inline constexpr std::string_view HUB_ADVISOR_OFFER_DESCRIPTION = "hub_advisor_offer_description";
inline constexpr std::string_view TOWN_HALL = "hub_main_header_town_hall";
inline constexpr std::string_view CRYSTAL_MINE = "hub_main_header_crystal_mine";
inline constexpr std::string_view ACADEMY = "hub_main_header_academy";
inline constexpr std::string_view ELIXIR_MINE = "hub_main_header_elixir_mine";
inline constexpr std::string_view MARKET = "hub_main_header_market";
inline constexpr std::string_view SHRINE = "hub_main_header_shrine";
inline constexpr std::string_view LEVEL_MAX = "hub_max_level";
inline constexpr std::string_view CURRENT_LEVEL = "hub_level_up_panel_current_level";
inline constexpr std::string_view NEXT_LEVEL = "hub_level_up_panel_next_level";
inline constexpr std::string_view TOWN_HALL_HEADER = "hub_th_window_header";
inline constexpr std::string_view CRYSTAL_MINE_HEADER = "hub_crystal_mine_window_header";
inline constexpr std::string_view ELIXIR_MINE_HEADER = "hub_elixir_mine_window_header";
inline constexpr std::string_view MARKET_HEADER = "hub_market_window_header";
inline constexpr std::string_view MARKET_INFO_BONUS = "hub_market_info_bonus";

// Returns the key of the building's name, or any other text unchanged.
std::string_view GetKeyForHubBuilding(std::string_view buildingGuid);
}  // namespace Constants::Localization::Hub

}  // namespace mapwright
