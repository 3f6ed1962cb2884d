#pragma once
#include "content/workshop/Coast.h"
#include "content/workshop/Settlement.h"

namespace mapwright {

struct Berth {
    Crossing crossing;
    Hex shift;  // of the new land
};

// Finds a place for new land that a track or a boat can reach from a hex in sight of a city. Prefers places that keep
// the level compact, and tall rather than wide, since phones are held upright.
std::optional<Berth> FindBerth(const Settlement& settlement, const Land& land, Reach reach, int length,
                               std::mt19937_64& chance);

}  // namespace mapwright
