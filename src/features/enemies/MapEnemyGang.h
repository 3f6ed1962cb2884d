#pragma once
#include "features/enemies/Figure.h"
#include "world/map/Hex.h"

namespace mapwright {

struct Building;

struct MapEnemy : Figure {
    int hp = 0;  // each bullet takes one; at 0, the next shot fells the enemy
};

// The enemies of one raid. All defenders aim at the first enemy that is alive, so the enemies fall in order.
struct MapEnemyGang {
    static constexpr float secondsOfTheDead = 10;  // from the fall of the last enemy until the gang is removed

    Building& targetBuilding;
    std::vector<Hex> enemyPath;     // from the village to the target
    std::vector<Hex> defenderPath;  // from the nearest city to where the enemies stand
    std::vector<MapEnemy> members;  // including the fallen
    std::size_t fallen = 0;

    bool IsDefeated() const { return fallen == members.size(); }
    MapEnemy& FirstLiving() { return members[fallen]; }
};

}  // namespace mapwright
