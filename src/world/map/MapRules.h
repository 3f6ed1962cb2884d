#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

class IPlayStateRecord;
class SaveService;
struct HexTile;

enum class HexOwners { PlayerOnly, PlayerAndRivals };
enum class HexColors { OfSector, OfOwner };
enum class SectorSale { ForCoins, None };
enum class ProgressFiguresOf { Level, Event };

// What differs between the main map and the map of the territory event. Everything else is one set of rules for both,
// which takes this record where it matters.
struct MapRules {
    std::string (*levelPath)(std::string_view levelName);                    // of the level's file
    std::unique_ptr<IPlayStateRecord> (*openPlayState)(SaveService& saves);  // the saved progress on the level
    std::string_view buildingRecord;                                         // id of the saved count of upgrades
    BuildingSettingProvider (*buildings)(const GameSettings& settings);
    ResourceSettingsProvider (*resources)(const GameSettings& settings);
    ResourceId coin;  // what hexes and upgrades cost and cities pay
    ResourceId star;
    std::string_view hexPayment;  // why the coins of an opened hex are withdrawn
    HexOwners owners = HexOwners::PlayerOnly;
    HexColors colors = HexColors::OfSector;
    SectorSale sectors = SectorSale::ForCoins;
    Amount upgradesInTensAbove = 0;         // higher prices of upgrades are rounded up to a multiple of 10
    bool isUpgradeIncrementLast = false;    // a price of an upgrade grows with the levels after all else
    bool areCoinsTakenBeforeHexes = false;  // a finger on a coin that lies on a hex which can be had
    bool isHexPricedAtTouch = false;        // a finger that can't pay is told as it lands, and free for something else
    bool arePopupsHeard = false;            // as they open
    bool isIsland = false;                  // what is played here counts as time and hexes on the island
    int hexesWithoutAds = 0;                // a new player's first ones
    ProgressFiguresOf progress = ProgressFiguresOf::Level;  // what the analytics' snapshots tell

    // Only what stands on the player's hexes is paid and can be touched.
    bool IsMine(const HexTile& tile) const;
    bool IsForSale(const HexTile& tile) const;
    // Whether what stands there sets prices and has the player's bonuses: on the main map everything does, also before
    // its hex is open.
    bool IsPlayers(const HexTile& tile) const { return owners == HexOwners::PlayerOnly || IsMine(tile); }
};

const MapRules& MainMapRules();
const MapRules& EventMapRules();

}  // namespace mapwright
