#pragma once
#include <string_view>

// Hints that any module may give to say why something can't be done.
namespace mapwright::Constants::Localization::Hint {
inline constexpr std::string_view ADS_NOT_AVAILABLE = "ads_not_available";
inline constexpr std::string_view NOT_AVAILABLE = "not_available";
inline constexpr std::string_view NOT_ENOUGH_CURRENCY = "not_enough_currency";
inline constexpr std::string_view NO_INTERNET_CONNECTION = "no_internet_header";
}  // namespace mapwright::Constants::Localization::Hint
