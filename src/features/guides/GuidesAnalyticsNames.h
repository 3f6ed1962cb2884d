#pragma once
#include <string_view>

namespace mapwright {

// Why a currency was given.
namespace Constants::Analytics::Income {
inline constexpr std::string_view TUTORIAL = "tutorial";
}  // namespace Constants::Analytics::Income

}  // namespace mapwright
