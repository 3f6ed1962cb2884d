#pragma once
#include <string_view>

namespace mapwright {

// The guides that other modules wait for, by the names used in saves.
inline constexpr std::string_view MAP_WAREHOUSE_GUIDE = "MapWarehouseGuide";
inline constexpr std::string_view CAMERA_SCALE_GUIDE = "CameraScaleGuide";
inline constexpr std::string_view SKIP_TICKET_GUIDE = "SkipTicketGuide";
inline constexpr std::string_view INVENTORY_GUIDE = "InventoryGuide";
inline constexpr std::string_view MAP_UPGRADE_GUIDE = "MapUpgradeGuide";
inline constexpr std::string_view SOFT_UPGRADES_GUIDE = "SoftUpgradesGuide";
inline constexpr std::string_view GOALS_GUIDE = "GoalsGuide";
inline constexpr std::string_view RAILROAD_GUIDE = "RailroadGuide";
inline constexpr std::string_view PORT_GUIDE = "PortGuide";
inline constexpr std::string_view BATTLE_PASS_GUIDE = "BattlePassGuide";
inline constexpr std::string_view LEADERBOARD_GUIDE = "LeaderboardGuide";
inline constexpr std::string_view LOST_TREASURES_GUIDE = "LostTreasuresGuide";
inline constexpr std::string_view CT_GUIDE = "CtGuide";
inline constexpr std::string_view HUB_SUMMONING_GUIDE = "HubSummoningGuide";
inline constexpr std::string_view HUB_TOWN_HALL_GUIDE = "HubTownHallGuide";
inline constexpr std::string_view DAILY_REWARDS_GUIDE = "DailyRewardsGuide";
inline constexpr std::string_view X2_BOOST_GUIDE = "X2BoostGuide";

}  // namespace mapwright
