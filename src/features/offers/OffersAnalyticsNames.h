#pragma once
#include <string_view>

namespace mapwright {

// Why a currency was given.
namespace Constants::Analytics::Income {
inline constexpr std::string_view OFFER = "offer";
}  // namespace Constants::Analytics::Income

}  // namespace mapwright
