#pragma once
#include "world/economy/Refusal.h"
#include "world/economy/TilePriceCalculationService.h"
#include "world/economy/WalletService.h"

namespace mapwright {

// A hex has been opened by the player, or for him. It already is part of the map.
struct MapOpenTileSignal {
    Hex hex;
    PriceAward price;
};

// The player opens a hex beside his own ones.
class OpenHexCommand {
public:
    OpenHexCommand(Map& map, ITilePriceCalculationService& prices, WalletService& wallet, Signals& signals);

    Refusal Check(Hex hex) const;
    Refusal TryOpenHex(Hex hex);
    // Without asking for price or place, as ports and cheats do.
    void OpenHexForFree(Hex hex);

private:
    void Open(Hex hex, const PriceAward& price);

    Map& map_;
    ITilePriceCalculationService& prices_;
    WalletService& wallet_;
    Signals& signals_;
};

}  // namespace mapwright
