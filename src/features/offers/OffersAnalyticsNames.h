#pragma once
#include <string_view>

namespace mapwright {

// Why a currency was taken.
namespace Constants::Analytics::Withdraw {
inline constexpr std::string_view COMMON_CHEST_OPEN = "common_chest_open";
inline constexpr std::string_view EPIC_CHEST_OPEN = "epic_chest_open";
}  // namespace Constants::Analytics::Withdraw

// Why a currency was given.
namespace Constants::Analytics::Income {
inline constexpr std::string_view OFFER = "offer";
}  // namespace Constants::Analytics::Income

}  // namespace mapwright
