#pragma once
#include "services/core/catalogues/LevelsSettings.h"
#include "services/persistence/LevelSlot.h"
#include "world/connections/ConnectionsService.h"
#include "world/economy/GoalBuilding.h"
#include "world/economy/GpmService.h"
#include "world/economy/MapQuestsFeature.h"
#include "world/economy/PriceIncrementDataLayer.h"
#include "world/economy/TilePriceCalculationService.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/economy/UpgradeBuildingCommand.h"
#include "world/map/MapColorPainter.h"

namespace mapwright {

class GoalInfoProvider;

// The parts of a loaded map, in the order in which they are notified of an opened hex, and the data that they use.
struct MapServices {
    Map& map;
    LevelSectorInfoProvider& sectorPrices;
    ITilePriceCalculationService& tilePrices;
    MapColorPainter& painter;
    MapSectors& sectors;
    Buildings& buildings;
    Cities& cities;
    GpmService& gpm;
    ConnectionsService& connections;
    GoalBuilding& rocket;
    MapQuestsFeature& quests;
    BuildingUpgradePriceInfoProvider& upgradePrices;
    WalletService& wallet;
    const MapRules& rules;
    const LevelData& level;
};

// Production and deliveries that are interrupted when the player leaves the map or the game, and continue when they
// return. Without this, visits of a few seconds would never make or sell anything.
struct WorkUnderWayData {
    struct Flight {
        HexData from, to;
        ResourceId resourceType;
        ResourceWithSource unit;
        float progress = 0;

        void Fields(auto& field) {
            field("from", from);
            field("to", to);
            field("resourceType", resourceType);
            field("unit", unit);
            field("progress", progress, Limits{0, 1});
        }
    };
    struct Cycle {
        HexData producer;
        double seconds = 0;  // since it began

        void Fields(auto& field) {
            field("producer", producer);
            field("seconds", seconds, countable);
        }
    };
    std::string currentLevelName;
    std::vector<Flight> flights;
    std::vector<Cycle> cycles;

    void Fields(auto& field) {
        field("currentLevelName", currentLevelName);
        field("flights", flights);
        field("cycles", cycles);
    }
};

// Loads the level with the player's progress on it, and saves that progress.
class MapComposer {
public:
    MapComposer(const MapServices& services, const PriceIncrementDataLayer& increments, const GoalInfoProvider* goals,
                const Files& files, SaveService& saves, PlayedLevel& playedLevel);
    ~MapComposer();

    // Fails when the level's file is missing or broken.
    void LoadLevel();
    // Whether the loaded level has just begun, so that there was no saved map for it.
    bool HasStartedAfresh() const { return hasStartedAfresh_; }
    ThreadSafeList<MapChestData>& SavedChests() { return PlayState().mapChestPlayData; }
    void FinishLevel() { playState_.FinishLevel(services_.level.name); }
    // Resets the level: the next scene starts it as if it had never been played. Coins and prices stay.
    void ClearPlayState();

private:
    PlayStateData& PlayState() { return *playState_; }
    void StartAfresh();
    int LastUnlockedSector();
    void HideMissing();
    void RestoreHexes();
    void ReplaceHexes(std::size_t count);
    bool IsOnMap(const CtHexData& saved) const;
    void RestoreConnections();
    void ResumeWork();
    void CopyLiveState();
    void CopyWorkUnderWay();

    const MapServices& services_;
    const PriceIncrementDataLayer& increments_;
    const GoalInfoProvider* goals_;  // nullptr on a map without a rocket
    const Files& files_;
    IPlayStateRecord& playState_;
    LevelSlot<WorkUnderWayData> underWay_;
    // What the player owns but the map can't show now. It stays in the record.
    PlayStateData missing_;
    ThreadSafeList<BuildingData> missingGoods_;  // goods of buildings that the map still has
    bool isLoaded_ = false;                      // only a loaded level is saved
    bool hasStartedAfresh_ = false;
    Connection sectorCompleted_, lineDrawn_;
};

}  // namespace mapwright
