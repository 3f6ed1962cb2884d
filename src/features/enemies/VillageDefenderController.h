#pragma once
#include <list>
#include <memory>

#include "engine/flow/Event.h"
#include "features/enemies/CityDefenderInfo.h"
#include "features/enemies/MapEnemyGang.h"
#include "features/enemies/PathSplineGenerator.h"

namespace mapwright {

struct MapDefenderGang {
    Hex cityHex;
    std::shared_ptr<MapEnemyGang> target;  // none for a parade
    std::vector<Hex> currentPath;          // to where the enemies stand
    std::vector<Figure> members;
    bool isOut = false;  // its city may call it back, and forms no other one
    bool isGoingHome = false;
};

struct Bullet : Missile {
    std::shared_ptr<MapEnemy> target;
};

// The defenders of the cities. They march to a raid, shoot its enemies one by one, and go home. Nobody hurts them.
class VillageDefenderController {
public:
    VillageDefenderController(const Buildings& buildings, const CityDefenderInfo& cities, PathSplineGenerator& paths,
                              const MapEnemySettings& settings)
        : buildings_(buildings), cities_(cities), paths_(paths), settings_(settings) {}

    // The raid's city answers unless its gang has enemies to fight. One that is on its way home turns back.
    void SendDefendersForEnemies(const std::shared_ptr<MapEnemyGang>& enemies);
    // New defenders walk to their city, for the player to see. Gives the seconds until the last has grown.
    float SendBonusDefenderViews(std::span<const Hex> path, int count);
    void Tick();

    const std::list<MapDefenderGang>& Gangs() const { return gangs_; }
    const std::vector<Bullet>& Bullets() const { return bullets_; }

    Event<const Figure&> Shot;
    Event<const Figure&> EnemyFell;

private:
    MapDefenderGang* TryGetActiveDefenderGangFromOrigin(Hex city);
    void CreateNewDefenderGang(const std::shared_ptr<MapEnemyGang>& enemies);
    bool TryReuseActiveDefenderGang(MapDefenderGang& gang, const std::shared_ptr<MapEnemyGang>& enemies);
    void Advance(MapDefenderGang& gang);
    void Arrive(MapDefenderGang& gang, Figure& defender) const;
    void Shoot(MapDefenderGang& gang, const Figure& defender);
    static bool TrySetNextEnemyTarget(MapDefenderGang& gang);
    void GoHome(MapDefenderGang& gang);

    const Buildings& buildings_;
    const CityDefenderInfo& cities_;
    PathSplineGenerator& paths_;
    const MapEnemySettings& settings_;
    std::list<MapDefenderGang> gangs_;
    std::vector<Bullet> bullets_;
};

}  // namespace mapwright
