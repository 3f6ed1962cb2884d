#include "features/rewards/inventory/InventoryItemUpgradeInfo.h"

#include <algorithm>

namespace mapwright {

ItemLevelSettings InventoryItemUpgradeInfo::StepFrom(int level) const {
    if (level < MaxLevel()) return levels[level];
    auto step = levels.back();
    const int beyond = isInfinite ? level - MaxLevel() + 1 : 0;
    step.starsCount += infinitePricePerLevelIncrement * beyond;
    step.cardCount += infiniteCardPricePerLevelIncrement * beyond;
    return step;
}

int InventoryItemUpgradeInfo::GetNextBlockItemLevel(int itemLevel) const {
    int next = noLevel;
    for (auto& block : inventoryBlockLevels)
        if (block.inventoryLevel > itemLevel) next = std::min(next, block.inventoryLevel);
    return next;
}

int InventoryItemUpgradeInfo::GetBlockHouseLevel(int itemLevel) const {
    int allowed = 0;
    for (auto& block : inventoryBlockLevels)
        if (block.inventoryLevel <= itemLevel) allowed = std::max(allowed, block.maxLevelUpgrades);
    return allowed;
}

}  // namespace mapwright
