#pragma once
#include <string_view>

namespace mapwright {

// Saved by number, so the order is not the order of worth; ToWeight gives that.
enum class Rarity { Common, Rare, Epic, Legendary, Uncommon };

int ToWeight(Rarity rarity);
Rarity FromWeight(int weight);
std::string_view ToString(Rarity rarity);

}  // namespace mapwright
