#pragma once
#include <string>
#include <string_view>

#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

struct HexTile;

enum class HexOwners { PlayerOnly, PlayerAndRivals };
enum class SectorSale { ForCoins, None };

// What differs between the main map and the map of the territory event. Everything else is one set of rules for both,
// which takes this record where it matters.
struct MapRules {
    std::string (*levelPath)(std::string_view levelName);  // of the level's file
    std::string_view playStateRecord;                      // id of the saved progress on the level
    std::string_view buildingRecord;                       // id of the saved count of upgrades
    ResourceId coin;                                       // what hexes and upgrades cost and cities pay
    ResourceId star;
    HexOwners owners = HexOwners::PlayerOnly;
    SectorSale sectors = SectorSale::ForCoins;
    Amount upgradesInTensAbove = 0;  // higher prices of upgrades are rounded up to a multiple of 10

    // Only what stands on the player's hexes is paid and can be touched.
    bool IsMine(const HexTile& tile) const;
    // Whether a city there sets prices: on the main map they all do, also before their hex is open.
    bool CountsCity(const HexTile& tile) const { return owners == HexOwners::PlayerOnly || IsMine(tile); }
};

const MapRules& MainMapRules();
const MapRules& EventMapRules();

}  // namespace mapwright
