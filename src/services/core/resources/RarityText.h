#pragma once
#include <string>

#include "services/core/resources/Rarity.h"

namespace mapwright {

// Returns the rarity's name in the player's language, such as "Rare".
std::string ToLocalisedFormat(Rarity rarity);

}  // namespace mapwright
