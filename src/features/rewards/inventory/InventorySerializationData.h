#pragma once
#include <vector>

#include "engine/data/Limits.h"
#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

struct InventoryItemData {
    ResourceId guid;
    int level = 0;

    void Fields(auto& field) {
        field("guid", guid);
        field("level", level, countable);
    }
};

struct CardInventoryData {
    ResourceId guid;
    Amount amount = 0;

    void Fields(auto& field) {
        field("guid", guid);
        field("amount", amount, notNegative);
    }
};

// The saved record of an inventory. Entries of items that are no longer in any table are kept: the items may come back.
struct InventorySerializationData {
    std::vector<InventoryItemData> items;
    std::vector<CardInventoryData> card;

    void Fields(auto& field) {
        field("items", items);
        field("card", card);
    }
};

}  // namespace mapwright
