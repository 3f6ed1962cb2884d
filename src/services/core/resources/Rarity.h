#pragma once
#include "engine/base/EnumNames.h"

namespace mapwright {

// Saved by number, so the order is not the order of worth; ToWeight gives that.
enum class Rarity { Common, Rare, Epic, Legendary, Uncommon };

// In the order of worth.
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
