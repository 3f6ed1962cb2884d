#pragma once
#include "engine/base/EnumNames.h"

namespace mapwright {

// Saved by number, so the values aren't in order of worth. ToWeight ranks them.
enum class Rarity { Common, Rare, Epic, Legendary, Uncommon };

// From the least to the most valuable.
constexpr auto NamesOf(Rarity) {
    return EnumNames<Rarity>({{Rarity::Common, "Common"},
                              {Rarity::Uncommon, "Uncommon"},
                              {Rarity::Rare, "Rare"},
                              {Rarity::Epic, "Epic"},
                              {Rarity::Legendary, "Legendary"}});
}

int ToWeight(Rarity rarity);
Rarity FromWeight(int weight);

}  // namespace mapwright
