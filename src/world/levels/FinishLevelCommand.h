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

// What the player sees of a level's end.
class ILevelEnding {
public:
    virtual ~ILevelEnding() = default;
    virtual Flow<> PlayLaunch() = 0;      // the coins are taken when it is over
    virtual Flow<> PlayTransition() = 0;  // the next level starts when it is over
};

// For listeners to the end of a level. On the map of the territory event nothing raises these events.
class IFinishLevelNotificator {
public:
    IFinishLevelNotificator() = default;

    Event<> LevelFinishing;  // the level is still the current one
    Event<> LevelFinished;   // the next level is already the current one
};

// Ends the level and leads on to the next one. Without `scenes`, the caller has to load it.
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
    // For cheats: completes that many levels at once, and the coins stay.
    void ForceCompleteLevels(int levelsCount);

private:
    void Complete();
    Flow<> PlayEnding();

    const Services services_;
    bool isFinished_ = false;
    Scope scope_;
};

}  // namespace mapwright
