#pragma once
#include <array>
#include <string>
#include <string_view>

namespace mapwright {

namespace Constants::Scene {
inline constexpr std::string_view FIRST_ENTER = "FirstEnter";
inline constexpr std::string_view TRANSITION = "Transition";
inline constexpr std::string_view GAMEPLAY = "Gameplay";
inline constexpr std::string_view CAPTURE_TERRITORIES = "CaptureTerritoriesEvent";
}  // namespace Constants::Scene

// Folders of the content that belongs to one level; each file is named after its level.
namespace Constants::Path {
inline constexpr std::string_view MAIN_LEVEL_DIRECTORY = "Assets/Gamedesign/Levels";
inline constexpr std::string_view CAPTURE_TERRITORIES_LEVEL_DIRECTORY = "Assets/Gamedesign/CaptureTerritoriesLevels";
inline constexpr std::string_view MAIN_SOFT_UPGRADE_DIRECTORY = "Assets/Gamedesign/SoftUpgrades";
inline constexpr std::string_view MAIN_GOALS_DIRECTORY = "Assets/Gamedesign/Goals";
inline constexpr std::string_view MAIN_SECTOR_INFO_DIRECTORY = "Assets/Gamedesign/SectorInfo";
inline constexpr std::string_view CT_SOFT_UPGRADE_DIRECTORY = "Assets/Gamedesign/CtSoftUpgrades";
inline constexpr std::string_view CT_GOALS_DIRECTORY = "Assets/Gamedesign/CtGoals";
inline constexpr std::string_view CT_SECTOR_INFO_DIRECTORY = "Assets/Gamedesign/CtSectorInfo";

std::string MainLevelRelativePath(std::string_view filename);
std::string CaptureTerritoriesRelativePath(std::string_view filename);
std::string MainSoftUpgradeRelativePath(std::string_view filename);
std::string MainGoalsRelativePath(std::string_view filename);
std::string MainSectorInfoRelativePath(std::string_view filename);
std::string CtSoftUpgradeRelativePath(std::string_view filename);
std::string CtGoalsRelativePath(std::string_view filename);
std::string CtSectorInfoRelativePath(std::string_view filename);
}  // namespace Constants::Path

// The name of a city if the level file gives it none.
namespace Constants::City {
inline constexpr std::string_view MAIN_CITY = "MainCity";
}  // namespace Constants::City

// The id by which the pointing hand finds the upgrade button of a building popup.
namespace Constants::GoalsHints {
inline constexpr std::string_view UPGRADE_BUILDING_BUTTON = "upgrade_building_button";
}  // namespace Constants::GoalsHints

// Ids of the hub village's buildings.
namespace Constants::Hub {
inline constexpr std::string_view TOWN_HALL_ID = "Townhall";
inline constexpr std::string_view CRYSTAL_MINE_ID = "CrystalMine";
inline constexpr std::string_view ELIXIR_MINE_ID = "ElixirMine";
inline constexpr std::string_view ACADEMY_ID = "Academy";
inline constexpr std::string_view MARKET_ID = "Market";
inline constexpr std::string_view SHRINE_ID = "Shrine";

inline constexpr std::array allHubBuildingsId = {TOWN_HALL_ID, CRYSTAL_MINE_ID, ELIXIR_MINE_ID,
                                                 ACADEMY_ID,   MARKET_ID,       SHRINE_ID};
}  // namespace Constants::Hub

// The owner id of the player; every other owner on the event map is a bot.
namespace CtConstants::Global {
inline constexpr std::string_view PLAYER_ID = "Player";
}  // namespace CtConstants::Global

// Offers of the territory event.
namespace CtConstants::Offer {
inline constexpr std::string_view TOKEN_FREE_PACK = "mapwright_ct_roulette_token_free_pack";
inline constexpr std::string_view PREMIUM = "mapwright_offer_ct_battle_pass";
inline constexpr std::string_view PREMIUM_PLUS = "mapwright_offer_ct_battle_pass_plus";
}  // namespace CtConstants::Offer

}  // namespace mapwright
