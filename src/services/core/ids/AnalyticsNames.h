#pragma once
#include <string_view>

// The analytics names that several modules share. A module keeps its own in a header like HubAnalyticsNames.h.
namespace mapwright {

// The event that carries a dump of the whole save store.
namespace Constants::Analytics {
inline constexpr std::string_view BD = "db_state";
}  // namespace Constants::Analytics

// What a purchase or a chest was paid with.
namespace Constants::Analytics::PriceType {
inline constexpr std::string_view FREE = "free";
inline constexpr std::string_view CRYSTAL = "gems";
inline constexpr std::string_view MONEY = "gold";
inline constexpr std::string_view REWARDED = "rewarded";
inline constexpr std::string_view GOAL = "goal";
}  // namespace Constants::Analytics::PriceType

// Where the shop, an offer or a purchase was opened from.
namespace Constants::Analytics::WindowsName {
inline constexpr std::string_view MAIN_WINDOW = "MainWindow";
inline constexpr std::string_view BUILDING_POPUP = "BuildingPopup";
}  // namespace Constants::Analytics::WindowsName

namespace Constants::Analytics::Events {
inline constexpr std::string_view CHEST_SHOP = "chest_shop";
}  // namespace Constants::Analytics::Events

// Why a currency was taken.
namespace Constants::Analytics::Withdraw {
inline constexpr std::string_view BUY_TILE = "buy_tile";
}  // namespace Constants::Analytics::Withdraw

// Placements and names that the territory event reports.
namespace CtConstants::AnalyticsPlacements {
inline constexpr std::string_view HEX_OPENED = "hex_open";
}  // namespace CtConstants::AnalyticsPlacements

}  // namespace mapwright
