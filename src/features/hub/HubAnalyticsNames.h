#pragma once
#include <string_view>

namespace mapwright {

// Why a currency was given.
namespace Constants::Analytics::Income {
inline constexpr std::string_view MAIN_BUTTON = "main_button";
}  // namespace Constants::Analytics::Income

namespace Constants::Analytics::Hub {
inline constexpr std::string_view HAMMER_INCOME = "hammer_income";
inline constexpr std::string_view POTION_INCOME = "elixir_income";
inline constexpr std::string_view SUMMONING_CRYSTAL_INCOME = "summon_crystal_income";
inline constexpr std::string_view ADVISOR_INCOME = "advisor_card_income";
inline constexpr std::string_view HAMMER_OUTCOME = "hammer_outcome";
inline constexpr std::string_view POTION_OUTCOME = "elixir_outcome";
inline constexpr std::string_view SUMMONING_CRYSTAL_OUTCOME = "summon_crystal_outcome";
inline constexpr std::string_view ADVISOR_OUTCOME = "advisor_card_outcome";
inline constexpr std::string_view ADVISOR_UPGRADE_OUTCOME = "feature_hub_advisor_upgrade";
inline constexpr std::string_view ADVISOR_UPGRADE = "advisor_upgrade";
inline constexpr std::string_view BUILDING_UPGRADE = "hub_building_upgrade";
inline constexpr std::string_view MARKET_PURCHASE = "hub_market_purchase";
inline constexpr std::string_view BUILDING_UPGRADE_SKIP = "feature_hub_building_upgrade_skip";
inline constexpr std::string_view HUB_CRYSTAL_CURRENCY_BAR = "hub_crystal_currency_bar";
}  // namespace Constants::Analytics::Hub

namespace Constants::Analytics::Hub::Placements {
inline constexpr std::string_view CRYSTAL_MINE = "feature_hub_crystal_mine";
inline constexpr std::string_view ELIXIR_MINE = "feature_hub_elixir_mine";
inline constexpr std::string_view ADVISOR_SUMMON = "feature_hub_advisor_summon";
inline constexpr std::string_view MARKET = "feature_hub_market";
inline constexpr std::string_view ADVISOR_OFFER_WINDOW = "feature_hub_advisor_offer_window";
inline constexpr std::string_view BUILDING_UPGRADE = "feature_hub_building_upgrade";
inline constexpr std::string_view BUILDING_UPGRADE_SKIP = "ad_rewarded_feature_hub_building_upgrade_skip";
}  // namespace Constants::Analytics::Hub::Placements

}  // namespace mapwright
