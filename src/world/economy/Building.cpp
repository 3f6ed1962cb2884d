#include "world/economy/Building.h"

#include <algorithm>

#include "services/query/Query.h"

namespace mapwright {

const BuildingKind& KindOf(BuildingTypes type) {
    using enum BuildingTypes;
    using enum BuildingKind::Stock;
    static constexpr BuildingKind kinds[] = {
        {Undefined},
        {.type = Mine, .stock = Production, .outputLimit = 1},
        {.type = Factory, .stock = Production, .transferTier = 1},
        {.type = Warehouse, .stock = Goods, .transferTier = 3, .isWarehouse = true},
        {.type = City, .stock = GoodsAndExperience, .transferTier = 2},
        {.type = Quest, .transferTier = 1},
        {.type = Goal, .transferTier = 1},
        {Mountains},
        {.type = Port, .stock = GoodsAndExperience, .transferTier = 3, .isWarehouse = true},
        {Railroad},
        {.type = RailroadStation, .stock = GoodsAndExperience, .transferTier = 3, .isWarehouse = true},
        {RailroadTunnel},
        {Village},
    };
    auto place = static_cast<std::size_t>(type);
    return kinds[place < std::size(kinds) ? place : 0];
}

ResourceStorage* Building::FindByResource(ResourceId resource) const {
    return From(storages).FirstOrDefault([=](auto* storage) { return storage->Resource() == resource; });
}

const BuildingsSettings::LevelData* Building::GetData(int level) const {
    return levels.empty() ? nullptr : &levels[static_cast<std::size_t>(std::clamp(level, 1, MaxLevel()) - 1)];
}

}  // namespace mapwright
