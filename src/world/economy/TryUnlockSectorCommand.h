#pragma once
#include <functional>
#include <string>

#include "engine/flow/Flow.h"
#include "world/economy/LevelSectorInfo.h"
#include "world/economy/Refusal.h"
#include "world/economy/WalletService.h"
#include "world/map/MapSectors.h"

namespace mapwright {

class Buildings;
class GameStateDataLayer;
class MapColorPainter;
struct RuntimeVariables;

enum class UnlockMode { Buy, Force };

// Buys the next sector of the main map.
class TryUnlockSectorCommand {
public:
    struct Services {
        Map& map;
        const MapRules& rules;
        MapSectors& sectors;
        const LevelSectorInfoProvider& prices;
        Buildings& buildings;
        MapColorPainter& painter;
        WalletService& wallet;
        GameStateDataLayer& gameState;
        RuntimeVariables& thisRun;
        const KwoWrapperGameConfig& config;
        SaveService& saves;
    };
    explicit TryUnlockSectorCommand(const Services& services) : services_(services) {}

    Refusal Check(int sector) const;
    // Force is for cheats: it unlocks any locked sector, and takes as much of the price as the player has.
    Refusal TryUnlockSector(int sector, UnlockMode mode = UnlockMode::Buy);

    Event<int> UnlockAttempted;  // the player asked for it, whether they get it or not
    // Tells the features about sectors whose purchase they would otherwise miss, because the game or the level ended
    // during the advertisement.
    void TellOwedSectors();

    // For features that wait for new sectors, newest listener first. Raised when the advertisement that follows the
    // purchase is over, or at once if there is none, for example because the player is asked for a rating instead.
    Event<int> OnSectorUnlocked{CallOrder::NewestFirst};
    Event<int> SectorStarting;  // raised just before OnSectorUnlocked: no feature has done anything in the sector yet
    std::function<bool()> showRateUs = [] { return false; };  // returns whether the player is asked
    std::function<Flow<>(KeptText placement)> showInterstitial = [](KeptText) -> Flow<> { co_return; };

private:
    bool TryShowRateUs();
    Flow<> FollowPurchase(int sector);
    void TellFeatures(int sector);

    const Services services_;
    Scope scope_;
};

}  // namespace mapwright
