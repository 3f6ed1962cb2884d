#pragma once
#include "features/enemies/BuildingDestructionInfo.h"
#include "features/enemies/VillageDefenderController.h"

namespace mapwright {

struct Spear : Missile {
    std::shared_ptr<MapEnemyGang> gang;
};

// Controls the gangs of enemies. Each gang walks to its target building and throws spears at it until all its enemies
// have fallen. A spear that lands does a point of damage and calls the defenders.
class Raids {
public:
    Raids(Buildings& buildings, const MapEnemiesInfoProvider& info, BuildingDestructionInfo& destruction,
          VillageDefenderController& defenders, PathSplineGenerator& paths, const MapEnemySettings& settings);

    std::shared_ptr<const MapEnemyGang> SendEnemyGang(std::vector<Hex> enemyPath, std::vector<Hex> defenderPath,
                                                      int enemyCount);
    void Tick();

    // A defeated gang stays in the list for `MapEnemyGang::secondsOfTheDead`.
    const std::vector<std::shared_ptr<MapEnemyGang>>& Gangs() const { return gangs_; }
    const std::vector<Spear>& Spears() const { return spears_; }

    // Decides whether a gang that has reached its target may attack. If not, it is asked again.
    std::function<bool(const MapEnemyGang&)> mayAttack = [](const MapEnemyGang&) { return true; };

    Event<const MapEnemyGang&> Started, Ended;
    Event<const Spear&> SpearLanded;

private:
    void Advance(const std::shared_ptr<MapEnemyGang>& gang);
    void Land(const Spear& spear);

    Buildings& buildings_;
    const VillageRewardsInfo& info_;
    BuildingDestructionInfo& destruction_;
    VillageDefenderController& defenders_;
    PathSplineGenerator& paths_;
    const MapEnemySettings& settings_;
    std::vector<std::shared_ptr<MapEnemyGang>> gangs_, undefeated_;
    std::vector<Spear> spears_;
};

}  // namespace mapwright
