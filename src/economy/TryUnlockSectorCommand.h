#pragma once
#include <functional>

#include "economy/Refusal.h"
#include "economy/WalletService.h"
#include "engine/Flow.h"
#include "map/LevelSectorInfo.h"
#include "map/MapSectors.h"

namespace mapwright {

class Buildings;
class MapColorPainter;

enum class UnlockMode { Buy, Force };

// The player buys the next sector of the main map.
class TryUnlockSectorCommand {
public:
    TryUnlockSectorCommand(Map& map, const MapRules& rules, MapSectors& sectors, const LevelSectorInfoProvider& prices,
                           Buildings& buildings, MapColorPainter& painter, WalletService& wallet);

    Refusal Check(int sector) const;
    // Force is for cheats: it takes any locked sector, and what coins there are.
    Refusal TryUnlockSector(int sector, UnlockMode mode = UnlockMode::Buy);

    Event<int> TryUnlock;  // the player asked for it, whether he gets it or not
    // Runs between the purchase and the next event: an advertisement or a question for a rating.
    std::function<Flow<>(int sector)> afterPurchase = [](int) -> Flow<> { co_return; };
    // For the features that wait for new sectors, newest first.
    Event<int> OnSectorUnlocked{CallOrder::NewestFirst};

private:
    Flow<> TellFeatures(int sector);

    Map& map_;
    const MapRules& rules_;
    MapSectors& sectors_;
    const LevelSectorInfoProvider& prices_;
    Buildings& buildings_;
    MapColorPainter& painter_;
    WalletService& wallet_;
    Scope scope_;
};

}  // namespace mapwright
