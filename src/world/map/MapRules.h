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

// The differences between the main map and the territory event's map. All other rules are shared, and read this record
// where the maps differ.
struct MapRules {
    std::string (*levelPath)(std::string_view levelName);                    // of the level's file
    std::unique_ptr<IPlayStateRecord> (*openPlayState)(SaveService& saves);  // the saved progress on the level
    std::string_view buildingRecord;                                         // id of the saved count of upgrades
    BuildingSettingProvider (*buildings)(const GameSettings& settings);
    ResourceSettingsProvider (*resources)(const GameSettings& settings);
    ResourceId coin;  // what hexes and upgrades cost and cities pay
    ResourceId star;
    std::string_view hexPayment;  // the name under which the payment for a hex is reported
    HexOwners owners = HexOwners::PlayerOnly;
    HexColors colors = HexColors::OfSector;
    SectorSale sectors = SectorSale::ForCoins;
    Amount upgradesInTensAbove = 0;         // above this, upgrade prices are rounded up to a multiple of 10
    bool isUpgradeIncrementLast = false;    // the increment for completed levels is applied last to an upgrade's price
    bool areCoinsTakenBeforeHexes = false;  // touching a coin takes it, even if its hex is for sale
    // Tells the player that they can't pay for a hex as soon as they touch it. The finger can still do something else.
    bool isHexPricedAtTouch = false;
    bool arePopupsHeard = false;  // a building's popup makes a sound as it opens
    bool isIsland = false;        // playing here counts towards the time and hexes of the island
    int hexesWithoutAds = 0;      // a new player sees no banner or interstitial before this many hexes are open
    ProgressFiguresOf progress = ProgressFiguresOf::Level;  // which figures the snapshots for analytics report

    // Whether the hex is open and belongs to the player. Only buildings on such hexes earn coins and respond to touch.
    bool IsOwnedByPlayer(const HexTile& tile) const;
    bool IsForSale(const HexTile& tile) const;
    // Whether a building on this hex affects prices and gets the player's bonuses. On the main map every building does,
    // even before its hex is open.
    bool CountsAsPlayers(const HexTile& tile) const { return owners == HexOwners::PlayerOnly || IsOwnedByPlayer(tile); }
};

const MapRules& MainMapRules();
const MapRules& EventMapRules();

}  // namespace mapwright
