#pragma once
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "services/core/catalogues/BuildingsSettings.h"
#include "world/economy/ResourceGenerator.h"
#include "world/map/Hex.h"

namespace mapwright {

// What differs between the kinds of buildings.
struct BuildingKind {
    enum class Stock { Nothing, Production, Goods, GoodsAndExperience };

    BuildingTypes type;
    Stock stock = Stock::Nothing;
    Amount outputLimit = ResourceStorage::noLimit;  // how much of its product it can hold
    int transferTier = 0;      // senders that aren't producers serve the lowest tier with room first, and 0 never
    bool isWarehouse = false;  // passes on whatever arrives
};
const BuildingKind& KindOf(BuildingTypes type);

// The part of a building that lines connect to.
struct Connectable {
    std::vector<ResourceStorage*> inTransfers;   // what may arrive here
    std::vector<ResourceStorage*> outTransfers;  // what may leave from here
    int maxInTransfersCount = -1;                // below 0: any number of lines
    int maxOutTransfersCount = -1;
    int quantityInDelivery = 1;
    float transferInterval = 0.25f;               // minimum time between two departures on one line, in seconds
    std::optional<float> customTransferInterval;  // set while a tutorial overrides the interval
    bool isConnectEnabled = true;                 // whether a new line may end here
    bool isConnected = false;                     // this and the next two are maintained by ConnectionsService
    bool isConnectedTo = false;
    bool isConnectedFrom = false;
};

// A building on the map. Buildings opens, upgrades, damages and removes it.
struct Building {
    const BuildingsSettings::BuildingData* data = nullptr;
    const BuildingKind* kind = nullptr;
    int place = -1;  // index in the list of buildings
    Hex hex;
    BuildingId id = BuildingId::Unknown;
    std::string cityName;  // for a city: the key to its levels, name and picture

    bool open = false;       // takes part in transfers
    bool spawned = true;     // false while it is not on the map: a quest that waits, a village that was razed
    bool visible = true;     // false until its sector is bought; until then it makes nothing either
    bool isDamaged = false;  // it makes nothing, and no new line starts or ends here
    int level = 1;
    std::span<const BuildingsSettings::LevelData> levels;  // a city has its own
    std::vector<PriceAward> resourcesOnInit;               // what a warehouse holds when it first opens

    std::vector<ResourceStorage*> storages;
    Connectable connectable;
    std::optional<ResourceGenerator> generator;

    BuildingTypes Type() const { return data->buildingTypes; }
    // Whether the building looks and sounds busy. It needs a line, and a factory needs one that brings goods.
    bool IsWorking() const {
        bool needsGoods = generator && !generator->in.empty();
        return !isDamaged && (connectable.isConnectedTo || (connectable.isConnectedFrom && !needsGoods));
    }
    ResourceStorage* FindByResource(ResourceId resource) const;  // nullptr if it doesn't store this resource
    int MaxLevel() const { return static_cast<int>(levels.size()); }
    bool IsMaxLevelReached() const { return level >= MaxLevel(); }
    // Levels are numbered from 1. Beyond the last level, returns the last one; nullptr if the building has no levels.
    const BuildingsSettings::LevelData* GetData(int level) const;
    const BuildingsSettings::LevelData* GetCurrentData() const { return GetData(level); }
    const BuildingsSettings::LevelData* GetNextData() const { return GetData(level + 1); }
};

}  // namespace mapwright
