#pragma once
#include "workshop/Coast.h"
#include "workshop/Settlement.h"

namespace mapwright {

struct Berth {
    Crossing crossing;
    Hex shift;  // of the new land
};

// Moves new land about until a track or a boat gets there from a place that sees a city. Of all such ways it takes one
// that keeps the level together, and high rather than wide: phones are held upright.
std::optional<Berth> FindBerth(const Settlement& settlement, const Land& land, Reach reach, int length,
                               std::mt19937_64& chance);

}  // namespace mapwright
