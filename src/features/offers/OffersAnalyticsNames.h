#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Analytics::Offers {
inline constexpr std::string_view OFFERS = "offers";
inline constexpr std::string_view SHOP = "shop";
inline constexpr std::string_view REWARD_PLACEMENT = "Offer";
inline constexpr std::string_view NO_ADS_OFFER_ID = "mapwright_offer_no_ads";
}  // namespace Constants::Analytics::Offers

// Why a currency was taken.
namespace Constants::Analytics::Withdraw {
inline constexpr std::string_view STORE = "Store";
}  // namespace Constants::Analytics::Withdraw

// Why a currency was given.
namespace Constants::Analytics::Income {
inline constexpr std::string_view OFFER = "offer";
}  // namespace Constants::Analytics::Income

}  // namespace mapwright
