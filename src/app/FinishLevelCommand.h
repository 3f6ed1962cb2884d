#pragma once
#include "engine/Flow.h"

namespace mapwright {

class GameStateDataLayer;
class GpmService;
class MainLevelRepository;
class MapComposer;
class MapSectors;
class SceneManagerService;
class WalletService;

// Ends the level and leads on to the next one.
class FinishLevelCommand {
public:
    FinishLevelCommand(MainLevelRepository& levels, MapComposer& map, GameStateDataLayer& gameState,
                       const MapSectors& sectors, GpmService& gpm, WalletService& wallet, SceneManagerService& scenes);

    void Execute();
    // For cheats: so many levels at once, and the coins stay.
    void ForceCompleteLevels(int levelsCount);

    Event<> LevelFinished;  // the next level is already the current one

private:
    void Complete();

    MainLevelRepository& levels_;
    MapComposer& map_;
    GameStateDataLayer& gameState_;
    const MapSectors& sectors_;
    GpmService& gpm_;
    WalletService& wallet_;
    SceneManagerService& scenes_;
    bool isFinished_ = false;
};

}  // namespace mapwright
