#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

class GameStateDataLayer;
class GpmService;
class MainLevelRepository;
class MapComposer;
class MapSectors;
class SaveService;
class SceneManagerService;
class TryUnlockSectorCommand;
class WalletService;

// Shows the player the end of a level.
class ILevelEnding {
public:
    virtual ~ILevelEnding() = default;
    virtual Flow<> PlayLaunch() = 0;      // the coins are taken when it is over
    virtual Flow<> PlayTransition() = 0;  // the next level starts when it is over
};

// Announces the end of a level. On the territory event's map, these events are never raised.
class IFinishLevelNotificator {
public:
    IFinishLevelNotificator() = default;

    Event<> LevelFinishing;  // the level is still the current one
    Event<> LevelFinished;   // the next level is already the current one
};

// Ends the level and starts the next one. Without `scenes`, the caller has to load the next level.
class FinishLevelCommand : public IFinishLevelNotificator {
public:
    struct Services {
        MainLevelRepository& levels;
        MapComposer& map;
        GameStateDataLayer& gameState;
        const MapSectors& sectors;
        TryUnlockSectorCommand& unlockSector;
        GpmService& gpm;
        WalletService& wallet;
        SceneManagerService* scenes;
        ILevelEnding* ending;
        SaveService& saves;
    };
    explicit FinishLevelCommand(const Services& services) : services_(services) {}

    // Makes the next level the current one at once, though the player first sees the rocket leave.
    void Execute();
    // For cheats: completes that many levels at once. The coins stay until the next level starts.
    void ForceCompleteLevels(int levelsCount);

private:
    void Complete();
    Flow<> PlayEnding();

    const Services services_;
    bool isFinished_ = false;
    Scope scope_;
};

}  // namespace mapwright
