#pragma once
#include "engine/flow/Event.h"
#include "features/enemies/MapEnemiesInfoProvider.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class Buildings;
class GpmService;
class Map;
class WalletService;
struct Building;

// How badly a building is damaged.
struct Destruction {
    const Building& building;
    int stage, stageCount;
    Amount repairPrice;
};

// Damages and repairs buildings. Points of damage add up to stages, and from the first stage on, a building stops
// working until it is repaired.
class BuildingDestructionInfo {
public:
    struct Services {
        MapEnemiesUserDataProvider& userData;
        const MapEnemiesInfoProvider& info;
        const Map& map;
        Buildings& buildings;
        const GpmService& gpm;
        WalletService& wallet;
        SaveService& saves;
    };
    explicit BuildingDestructionInfo(const Services& services) : services_(services), data_(services.userData.data) {}

    // Reapplies the saved damage to producers that are still on open land.
    void Initialize();

    void TryDamageBuilding(Building& building, int points);
    // Between start and end, the building takes no damage. Lessons protect their buildings this way. Each start needs
    // its own end.
    void StartBuildingIgnore(const Building& building) { ignoredBuildings_.push_back(&building); }
    void EndBuildingIgnore(const Building& building);

    Refusal CheckRepair(const Building& building) const;
    Refusal TryRepairBuilding(Building& building);
    bool HasEnoughResourcesForRepair(const Building& building) const { return CheckRepair(building).IsDone(); }
    Amount CalculateRepairPriceForBuilding(const Building& building) const;

    std::optional<int> TryGetDestructionPoints(const Building& building) const;
    int GetBuildingDestructionStage(const Building& building) const;
    int DestructionStepCount() const {
        return static_cast<int>(services_.info.Info().buildingDestructionStagesPoints.size());
    }
    bool IsBuildingDamaged(const Building& building) const { return GetBuildingDestructionStage(building) > 0; }
    float GetBuildingCondition(const Building& building) const;  // from 1 for an undamaged one to 0
    Destruction DestructionOf(const Building& building) const;

    Event<Building&> BuildingDamaged;    // after any damage, however small
    Event<const Destruction&> Repaired;  // with the damage before the repair

private:
    void AddDamage(Building& building, int points);

    const Services services_;
    LevelSlot<MapEnemiesUserData>& data_;
    std::vector<const Building*> ignoredBuildings_;
};

}  // namespace mapwright
