#pragma once
#include <array>
#include <optional>

#include "services/core/ids/ResourceId.h"
#include "world/economy/Cities.h"
#include "world/economy/UpgradeBuildingCommand.h"

namespace mapwright {

// Levels are counted in stars: up to three of each kind.
enum class StarKind { Silver, Gold, Red };
struct LevelStars {
    static constexpr int perKind = 3;
    int count = 0;
    StarKind kind = StarKind::Silver;
    friend bool operator==(const LevelStars&, const LevelStars&) = default;
};
LevelStars StarsOf(int level);  // none beyond the red ones

// What a building's label says. It depends only on the state of the game, so code that shows it can compare it with the
// label that is already shown.
struct BuildingLabel {
    struct Goods {
        ResourceId resource;
        Amount count = 0;
        friend bool operator==(const Goods&, const Goods&) = default;
    };
    struct Growth {
        int level = 1;
        float progress = 0;  // towards the next level, from 0 to 1
        friend bool operator==(const Growth&, const Growth&) = default;
    };
    static constexpr std::size_t maxGoods = 64;  // more than there are kinds

    LevelStars stars;
    bool canUpgrade = false;
    ResourceId product;                 // of a mine or a factory
    bool isStopped = false;             // it makes nothing until it is repaired
    bool isIdle = false;                // its lines are missing
    std::array<Goods, maxGoods> goods;  // what a factory needs or a warehouse holds
    std::size_t goodsCount = 0;
    std::optional<Growth> growth;  // of a city that can still grow

    friend bool operator==(const BuildingLabel&, const BuildingLabel&) = default;
};

// What a label depends on besides its building.
struct MapEconomy {
    const Map& map;
    const MapRules& rules;
    const Cities& cities;
    const UpgradeBuildingCommand& upgrades;
    const EconomyBonuses& bonuses;
};

// Returns nothing for a building that is closed or hidden, or shows something else instead: a price on a rival's
// building that the player can take, the rival's face on a rival's city, and their own bubbles on quests and the
// rocket.
std::optional<BuildingLabel> LabelOf(const Building& building, const MapEconomy& economy);

}  // namespace mapwright
