#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

class DragCamera;
class GameStateDataLayer;
class GoalBuilding;
class GpmService;
class Haptics;
class MainLevelRepository;
class MapComposer;
class MapSectors;
class SceneManagerService;
class WalletService;
struct UiHierarchyProvider;

// Ends the level and leads on to the next one.
class FinishLevelCommand {
public:
    FinishLevelCommand(MainLevelRepository& levels, MapComposer& map, GameStateDataLayer& gameState,
                       const MapSectors& sectors, GpmService& gpm, WalletService& wallet, SceneManagerService& scenes,
                       GoalBuilding& rocket, DragCamera& camera, Haptics& haptics, UiHierarchyProvider& interface);

    // The next level is the current one at once; the player sees the rocket leave first.
    void Execute();
    // For cheats: so many levels at once, and the coins stay.
    void ForceCompleteLevels(int levelsCount);

    Event<> LevelFinished;  // the next level is already the current one

private:
    void Complete();
    Flow<> StartFlyAnimation();
    Flow<> PlayEnding();

    MainLevelRepository& levels_;
    MapComposer& map_;
    GameStateDataLayer& gameState_;
    const MapSectors& sectors_;
    GpmService& gpm_;
    WalletService& wallet_;
    SceneManagerService& scenes_;
    GoalBuilding& rocket_;
    DragCamera& camera_;
    Haptics& haptics_;
    UiHierarchyProvider& interface_;
    bool isFinished_ = false;
    Scope scope_;
};

}  // namespace mapwright
