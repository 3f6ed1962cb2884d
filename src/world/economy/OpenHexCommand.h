#pragma once
#include "world/economy/Refusal.h"
#include "world/economy/TilePriceCalculationService.h"
#include "world/economy/WalletService.h"
#include "world/map/MapRules.h"

namespace mapwright {

// Who opens a hex for the player. What testers do stays out of analytics.
enum class HexGiver { Game, Tester };

// A hex has been opened by the player, or for him. It already is part of the map.
struct MapOpenTileSignal {
    Hex hex;
    PriceAward price;
    HexGiver giver = HexGiver::Game;
    std::string previousOwner;  // a rival, who has lost it; nobody is the empty text
};

// On the map of the territory event a hex has a new owner, the player or a rival. What stands there is his already.
struct CtMapOpenTileSignal {
    Hex hex;
    std::string_view owner;
    std::string_view previousOwner;  // nobody is the empty text
};

// The player opens a hex beside his own ones; among rivals he captures it, also from one of them.
class OpenHexCommand {
public:
    OpenHexCommand(Map& map, const MapRules& rules, ITilePriceCalculationService& prices, WalletService& wallet,
                   Signals& signals);

    Refusal Check(Hex hex) const;
    Refusal Ask(Hex hex);  // the same for a player who shall see what he lacks
    Refusal TryOpenHex(Hex hex);
    // Without asking for price or place, as ports and cheats do.
    void OpenHexForFree(Hex hex, HexGiver giver = HexGiver::Game);
    // For whom it may be, as rivals do.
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
