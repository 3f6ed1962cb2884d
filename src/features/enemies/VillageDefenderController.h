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
    bool isOut = false;  // if true, its city redirects it instead of forming another gang
    bool isGoingHome = false;
};

struct Bullet : Missile {
    std::shared_ptr<MapEnemy> target;
};

// The defenders of the cities. They march to a raid, shoot its enemies one by one, and go home. They can't be hurt.
class VillageDefenderController {
public:
    VillageDefenderController(const Buildings& buildings, const CityDefenderInfo& cities, PathSplineGenerator& paths,
                              const MapEnemySettings& settings)
        : buildings_(buildings), cities_(cities), paths_(paths), settings_(settings) {}

    // The city nearest to the raid sends its defenders, unless they already have enemies to fight. If they are on their
    // way home, they turn back.
    void SendDefendersForEnemies(const std::shared_ptr<MapEnemyGang>& enemies);
    // Shows new defenders as they walk to their city. Returns the seconds until the last one has grown to full size.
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
