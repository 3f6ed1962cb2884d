#pragma once
#include <string_view>

#include "services/core/ids/ResourceId.h"

// The text keys that several modules share. A module keeps its own in a header like HubTexts.h.
namespace mapwright {

namespace Constants::Localization::Global {
inline constexpr std::string_view DECIMAL_SEPARATOR_KEY = "decimal_separator";
inline constexpr std::string_view DAY_KEY = "offline_earnings_popup_d";
inline constexpr std::string_view HOUR_KEY = "offline_earnings_popup_h";
inline constexpr std::string_view MINUTES_KEY = "offline_earnings_popup_m";
inline constexpr std::string_view SECOND_KEY = "offline_earnings_popup_s";
inline constexpr std::string_view MAX_KEY = "offline_earnings_popup_max";
inline constexpr std::string_view CLAIM_KEY = "offline_earnings_popup_button_claim";
inline constexpr std::string_view CLAIM_X_KEY = "offline_earnings_popup_button_claim_reward";
inline constexpr std::string_view GET_KEY = "offline_earnings_popup_get";
inline constexpr std::string_view FREE_KEY = "shop_chest_common_free";
inline constexpr std::string_view SKIP_KEY = "skip_key";
inline constexpr std::string_view LEVEL_KEY = "house_upgrade_popup_level";
inline constexpr std::string_view LVL_KEY = "house_upgrade_popup_item_lvl";
inline constexpr std::string_view LV_KEY = "offline_earnings_popup_lv";
inline constexpr std::string_view NEXT_LEVEL = "goals_popup_next_level";
inline constexpr std::string_view BUY_KEY = "offer_popup_buy";
inline constexpr std::string_view SALE_KEY = "offer_popup_sale";
inline constexpr std::string_view GO_KEY = "main_screen_goals_progressbar_go";
inline constexpr std::string_view SOON = "ct_event_window_soon";
}  // namespace Constants::Localization::Global

namespace Constants::Localization::NoAds {
inline constexpr std::string_view NO_ADS_CRYSTALS = "no_ads_crystals";
inline constexpr std::string_view NO_ADS_SKIP_TICKETS = "no_ads_skip_tickets";
}  // namespace Constants::Localization::NoAds

namespace Constants::Localization::Rarity {
inline constexpr std::string_view COMMON = "common";
inline constexpr std::string_view UNCOMMON = "uncommon";
inline constexpr std::string_view RARE = "rare";
inline constexpr std::string_view EPIC = "epic";
inline constexpr std::string_view LEGENDARY = "legendary";
}  // namespace Constants::Localization::Rarity

namespace Constants::Localization::ChestPopup {
inline constexpr std::string_view RESOURCE = "chest_popup_resource";
inline constexpr std::string_view STAR = "chest_information_popup_items_stars";
inline constexpr std::string_view COIN_PACK_1 = "small_coin_pack";
inline constexpr std::string_view COIN_PACK_2 = "medium_coin_pack";
inline constexpr std::string_view COIN_PACK_3 = "large_coin_pack";

std::string_view GetKeyForResource(ResourceId guid);
}  // namespace Constants::Localization::ChestPopup

namespace Constants::Localization::RandomCard {
inline constexpr std::string_view ITEM_COMMON = "random_card_desctiption_5";
inline constexpr std::string_view ITEM_UNCOMMON = "random_card_desctiption_1";
inline constexpr std::string_view ITEM_RARE = "random_card_desctiption_2";
inline constexpr std::string_view ITEM_EPIC = "random_card_desctiption_3";
inline constexpr std::string_view ITEM_LEGENDARY = "random_card_desctiption_4";

// Returns the id itself if it isn't that of a random card.
std::string_view GetKeyForRandomCard(ResourceId guid);
}  // namespace Constants::Localization::RandomCard

}  // namespace mapwright
