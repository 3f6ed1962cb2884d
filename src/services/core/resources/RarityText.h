#pragma once
#include <string>

#include "services/core/resources/Rarity.h"

namespace mapwright {

// "Rare", in the player's language.
std::string ToLocalisedFormat(Rarity rarity);

}  // namespace mapwright
