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

// The player buys the next sector of the main map.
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
    // Force is for cheats: it takes any locked sector, and what coins there are.
    Refusal TryUnlockSector(int sector, UnlockMode mode = UnlockMode::Buy);

    Event<int> TryUnlock;  // the player asked for it, whether he gets it or not
    // Tells the features of sectors whose purchase they would miss else, because the game or the level ends during the
    // advertisement.
    void TellOwedSectors();

    // For the features that wait for new sectors, newest first. They hear of a purchase when what follows it is over:
    // once in the life of the game a question for a rating, else an advertisement.
    Event<int> OnSectorUnlocked{CallOrder::NewestFirst};
    Event<int> SectorStarting;  // just before that, so no feature has done anything in the sector yet
    std::function<bool()> showRateUs = [] { return false; };  // tells whether it asked
    std::function<Flow<>(KeptText placement)> showInterstitial = [](KeptText) -> Flow<> { co_return; };

private:
    bool TryShowRateUs();
    Flow<> FollowPurchase(int sector);
    void TellFeatures(int sector);

    const Services services_;
    Scope scope_;
};

}  // namespace mapwright
