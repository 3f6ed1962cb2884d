#pragma once
#include <optional>
#include <string_view>

#include "services/core/ids/ResourceId.h"

namespace mapwright {

// The item card that belongs to what a building makes. Whoever keeps the player's cards is bound as this.
class IProductItems {
public:
    struct Item {
        std::string_view title = "-", type = "-", productionType = "-";
        int level = 0;                      // 0 until the player owns it
        int maxBuildingLevel = 0;           // that it allows now
        std::optional<int> nextBlockLevel;  // of the item, from which on it allows more
    };
    virtual ~IProductItems() = default;
    virtual std::optional<Item> FindItemOfProduct(ResourceId product) = 0;
    virtual bool AreItemsOffered() const = 0;  // whether the player can be led to them yet
};

}  // namespace mapwright
