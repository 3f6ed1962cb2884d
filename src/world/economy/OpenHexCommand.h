#pragma once
#include "world/economy/Refusal.h"
#include "world/economy/TilePriceCalculationService.h"
#include "world/economy/WalletService.h"
#include "world/map/MapRules.h"

namespace mapwright {

// Who opens a hex for the player. What testers do stays out of analytics.
enum class HexGiver { Game, Tester };

// A hex has been opened by the player or for them. The map already has it open.
struct MapOpenTileSignal {
    Hex hex;
    PriceAward price;
    HexGiver giver = HexGiver::Game;
    std::string previousOwner;  // the rival who lost it; empty for nobody
};

// On the map of the territory event a hex has a new owner, the player or a rival. What stands on it is theirs already.
struct CtMapOpenTileSignal {
    Hex hex;
    std::string_view owner;
    std::string_view previousOwner;  // empty for nobody
};

// Opens a hex next to the player's own; among rivals this captures it, even from one of them.
class OpenHexCommand {
public:
    OpenHexCommand(Map& map, const MapRules& rules, ITilePriceCalculationService& prices, WalletService& wallet,
                   Signals& signals);

    Refusal Check(Hex hex) const;
    Refusal Ask(Hex hex);  // the same, but a player who can't pay is told so
    Refusal TryOpenHex(Hex hex);
    // Ignores price and place, for ports and cheats.
    void OpenHexForFree(Hex hex, HexGiver giver = HexGiver::Game);
    // Gives the hex to any owner: rivals take theirs this way.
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
