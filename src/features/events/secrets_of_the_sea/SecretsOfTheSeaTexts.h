#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::SecretsOfTheSea {
inline constexpr std::string_view SECRETS_OF_THE_SEA = "secrets_of_the_sea";
}  // namespace Constants::Localization::SecretsOfTheSea

}  // namespace mapwright
