#pragma once
#include <limits>
#include <vector>

#include "engine/data/Limits.h"
#include "services/core/ids/ResourceId.h"

namespace mapwright {

// The bonus of a level, and what it costs to reach it.
struct ItemLevelSettings {
    int id = 0;
    float bonus = 1;
    int starsCount = 0, cardCount = 0;

    void Fields(auto& field) {
        field("id", id);
        field("bonus", bonus);
        field("starsCount", starsCount, countable);
        field("cardCount", cardCount, countable);
    }
};

// Once the item has reached `inventoryLevel`, its buildings can be upgraded to the level `maxLevelUpgrades`.
struct InventoryBlockLevel {
    int inventoryLevel = 0, maxLevelUpgrades = 0;

    void Fields(auto& field) {
        field("inventoryLevel", inventoryLevel);
        field("maxLevelUpgrades", maxLevelUpgrades);
    }
};

// The upgrade table of one item.
struct InventoryItemUpgradeInfo {
    static constexpr int noLevel = std::numeric_limits<int>::max();

    ResourceId id;
    std::vector<ItemLevelSettings> levels;  // level 1 first
    bool isInfinite = false;                // levels continue after the last one, each with these increments
    int infinitePricePerLevelIncrement = 0;
    int infiniteCardPricePerLevelIncrement = 0;
    int infiniteBonusPerLevelIncrement = 0;
    std::vector<InventoryBlockLevel> inventoryBlockLevels;

    int MaxLevel() const { return static_cast<int>(levels.size()); }
    bool IsMaxLevel(int level) const { return level >= MaxLevel() && !isInfinite; }
    // Returns the next level with its price or, at the top level, the last one.
    ItemLevelSettings StepFrom(int level) const;

    // The next level of the item that lets its buildings be upgraded further, or `noLevel`.
    int GetNextBlockItemLevel(int itemLevel) const;
    // The level to which the item's buildings can be upgraded; 0 if the table doesn't say.
    int GetBlockHouseLevel(int itemLevel) const;

    void Fields(auto& field) {
        field("id", id);
        field("levels", levels);
        field("isInfinite", isInfinite);
        field("infinitePricePerLevelIncrement", infinitePricePerLevelIncrement);
        field("infiniteCardPricePerLevelIncrement", infiniteCardPricePerLevelIncrement);
        field("infiniteBonusPerLevelIncrement", infiniteBonusPerLevelIncrement);
        field("inventoryBlockLevels", inventoryBlockLevels);
    }
};

}  // namespace mapwright
