#pragma once
#include <optional>
#include <string_view>

#include "services/core/ids/ResourceId.h"

namespace mapwright {

// Finds the item card that belongs to a building's product. Bound by the feature that keeps the player's cards.
class IProductItems {
public:
    struct Item {
        std::string_view title = "-", type = "-", productionType = "-";
        int level = 0;                      // 0 until the player owns it
        int maxBuildingLevel = 0;           // the highest building level that the item allows now
        std::optional<int> nextBlockLevel;  // the item's next level that allows more
    };
    virtual ~IProductItems() = default;
    virtual std::optional<Item> FindItemOfProduct(ResourceId product) = 0;
    virtual bool AreItemsOffered() const = 0;  // whether the game can send the player to them yet
};

}  // namespace mapwright
