#pragma once
#include <string_view>

namespace mapwright::Constants::Localization::SoftUpgrades {

inline constexpr std::string_view TRADE_ALL_TITLE = "soft_upgrade_trade_all_title";
inline constexpr std::string_view TRADE_TITLE = "soft_upgrade_trade_title";
inline constexpr std::string_view MAP_COIN_TITLE = "soft_upgrade_map_coin_title";
inline constexpr std::string_view INVESTOR_TITLE = "soft_upgrade_investor_title";
inline constexpr std::string_view GENERATOR_TITLE = "soft_upgrade_generator_title";
inline constexpr std::string_view WAREHOUSE_TITLE = "soft_upgrade_warehouse_title";
inline constexpr std::string_view SHIP_TITLE = "soft_upgrade_ship_title";
inline constexpr std::string_view RAILWAY_TITLE = "soft_upgrade_railway_title";

inline constexpr std::string_view PRICE_BONUS = "soft_upgrade_price_bonus";
inline constexpr std::string_view COINS_BONUS = "soft_upgrade_coins_bonus";
inline constexpr std::string_view TIME_BONUS = "soft_upgrade_time_bonus";
inline constexpr std::string_view CARGO_BONUS = "soft_upgrade_cargo_bonus";

}  // namespace mapwright::Constants::Localization::SoftUpgrades
