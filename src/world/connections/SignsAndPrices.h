#pragma once
#include "world/connections/MapUserInput.h"
#include "world/economy/Buildings.h"
#include "world/map/MapRules.h"

namespace mapwright {

// The signs of a building hang over the lower edge of its hex, beside the prices of the land there. Tells which of them
// a finger on that land means: one that misses a sign must not buy land.
class SignsAndPrices {
public:
    SignsAndPrices(const MapUserInput& userInput, const Map& map, const MapRules& rules, Buildings& buildings)
        : userInput_(userInput), map_(map), rules_(rules), buildings_(buildings) {}

    bool IsOnLandForSale() const;
    // The building whose sign is meant; nullptr where it is the land.
    Building* FindBuilding() const;
    // False for who closes a popup: he buys only what he saw and aimed at.
    bool IsPriceMeant() const;

private:
    float PriceHeight() const;

    const MapUserInput& userInput_;
    const Map& map_;
    const MapRules& rules_;
    Buildings& buildings_;
};

}  // namespace mapwright
