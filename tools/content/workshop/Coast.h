#pragma once
#include <unordered_set>
#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/base/Random.h"
#include "world/map/HexLayout.h"

namespace mapwright {

// What an island looks like from above.
enum class Outline {
    Round,
    Coast,        // a long winding strip
    Crescent,     // an arc of land round a bay
    Lakes,        // broad, with lakes inside
    Pass,         // two valleys, and mountains with a gap between them
    Atoll,        // a ring round a lagoon
    Peninsula,    // broad land with a long thin arm
    River,        // a river from coast to coast, with a ford
    Fjords,       // deep inlets from both sides
    Isthmus,      // two pieces of land, joined by a neck
    Star,         // capes on all sides
    Spiral,       // rolled up like a snail
    Volcano,      // mountains in the middle
    Ladder,       // two coasts, and ponds between
    Twins,        // two islands
    Archipelago,  // many
};
constexpr auto NamesOf(Outline) {
    using enum Outline;
    return EnumNames<Outline>({{Round, "Round"},
                               {Coast, "Coast"},
                               {Crescent, "Crescent"},
                               {Lakes, "Lakes"},
                               {Pass, "Pass"},
                               {Atoll, "Atoll"},
                               {Peninsula, "Peninsula"},
                               {River, "River"},
                               {Fjords, "Fjords"},
                               {Isthmus, "Isthmus"},
                               {Star, "Star"},
                               {Spiral, "Spiral"},
                               {Volcano, "Volcano"},
                               {Ladder, "Ladder"},
                               {Twins, "Twins"},
                               {Archipelago, "Archipelago"}});
}

struct Land {
    std::vector<Hex> hexes;           // somewhere around the origin, all connected
    std::unordered_set<Hex> heights;  // the ones covered by mountains
};

// Returns land of about that many hexes. No two are alike.
Land RaiseLand(Outline outline, int hexes, std::mt19937_64& chance);

}  // namespace mapwright
