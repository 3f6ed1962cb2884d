#pragma once
#include "world/economy/Refusal.h"
#include "world/economy/TilePriceCalculationService.h"
#include "world/economy/WalletService.h"
#include "world/map/MapRules.h"

namespace mapwright {

// Who opens a hex for the player. Hexes that testers open aren't reported to analytics.
enum class HexGiver { Game, Tester };

// A hex has been opened by the player or for them. On the map it is already open.
struct MapOpenTileSignal {
    Hex hex;
    PriceAward price;
    HexGiver giver = HexGiver::Game;
    std::string previousOwner;  // the rival who lost it; empty for nobody
};

// On the territory event's map, a hex has a new owner: the player or a rival. What stands on it already belongs to
// them.
struct CtMapOpenTileSignal {
    Hex hex;
    std::string_view owner;
    std::string_view previousOwner;  // empty for nobody
};

// Opens a hex next to the player's own. On the event's map this captures it, even from a rival.
class OpenHexCommand {
public:
    OpenHexCommand(Map& map, const MapRules& rules, ITilePriceCalculationService& prices, WalletService& wallet,
                   Signals& signals);

    Refusal Check(Hex hex) const;
    Refusal Ask(Hex hex);  // like Check, but tells the player if they can't pay
    Refusal TryOpenHex(Hex hex);
    // Opens the hex whatever its price and wherever it is, for ports and cheats.
    void OpenHexForFree(Hex hex, HexGiver giver = HexGiver::Game);
    // Gives the hex to any owner. Rivals capture hexes this way.
    void Capture(Hex hex, std::string_view owner);

private:
    void Open(MapOpenTileSignal opening);

    Map& map_;
    const MapRules& rules_;
    ITilePriceCalculationService& prices_;
    WalletService& wallet_;
    Signals& signals_;
};

}  // namespace mapwright
