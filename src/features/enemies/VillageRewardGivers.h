#pragma once
#include <memory>

#include "engine/flow/Event.h"
#include "features/enemies/VillageRewardsInfo.h"
#include "world/map/Hex.h"

namespace mapwright {

class Buildings;
class CityDefenderInfo;
class GpmService;
class Map;
class MapEnemiesInfoProvider;
class PathSplineGenerator;
class Raids;
class SoftUpgradesService;
class VillageDefenderController;
class WalletService;

// Gives one reward of one village.
class IVillageRewardGiver {
public:
    virtual ~IVillageRewardGiver() = default;
    virtual bool CanBeGiven() { return true; }
    // Grants the reward before it returns. Returns for how many seconds figures will still come out of the village.
    virtual float Give() = 0;
    virtual bool HasEnded() const { return true; }
    // Until this is true, the village is pending, and gives its reward again when the map is next loaded.
    virtual bool HasDoneItsWork() const { return HasEnded(); }
};

// What a village has given the player.
struct VillageGift {
    VillageRewardType type = VillageRewardType::FreeGold;
    Amount amount = 0;
    Amount stars = 0;  // for defenders that didn't fit into a city
};

// Creates the giver for each kind of reward.
class VillageRewardGivers {
public:
    struct Services {
        const MapEnemiesInfoProvider& info;
        const Map& map;
        const Buildings& buildings;
        const GpmService& gpm;
        WalletService& wallet;
        SoftUpgradesService& softUpgrades;
        const PathSplineGenerator& paths;
        CityDefenderInfo& cities;
        VillageDefenderController& defenders;
        Raids& raids;
    };
    explicit VillageRewardGivers(const Services& services) : services(services) {}

    std::unique_ptr<IVillageRewardGiver> Create(const VillageReward& reward, Hex village);

    const Services services;
    Event<const VillageGift&> Gifted;
};

}  // namespace mapwright
