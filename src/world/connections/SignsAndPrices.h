#pragma once
#include "world/connections/MapUserInput.h"
#include "world/economy/Buildings.h"
#include "world/map/MapRules.h"

namespace mapwright {

class IMapPickups;

// Labels hang in the lower part of their hex, in points of their own around its middle: they are drawn there, and
// fingers find them there. A price on free land is a little higher.
inline constexpr float labelWidth = 172;  // of the widest, a little less than a hex
inline constexpr float labelFoot = -52;   // the height of a single row
inline constexpr float goodsFoot = -80;   // and of what a factory has of its goods, under its product
inline constexpr float priceThickness = 52;
float PriceHeight(const HexTile& land);

// The signs of a building hang over the lower edge of its hex, beside the prices of the land there. Tells which of them
// a finger on that land means: one that misses a sign, or something to pick up, must not buy land.
class SignsAndPrices {
public:
    SignsAndPrices(const MapUserInput& userInput, const Map& map, const MapRules& rules, Buildings& buildings,
                   std::vector<IMapPickups*> pickups)
        : userInput_(userInput), map_(map), rules_(rules), buildings_(buildings), pickups_(std::move(pickups)) {}

    bool IsForSale(Hex hex) const;
    // The land whose price is meant, which may hang over the finger's own hex; else the latter.
    Hex FindLand() const;
    // The building whose sign is meant; nullptr where it is the land.
    Building* FindBuilding() const;
    // False for who closes a popup: he buys only what he saw and aimed at.
    bool IsPriceMeant(Hex land) const;

private:
    // It wants what lies under the finger.
    bool IsLessonOn() const { return userInput_.AllowedDownHex() || userInput_.AllowedUpHex(); }
    bool HasSigns(Hex hex) const;
    float DistanceToPrice(Hex land) const;
    float DistanceToSigns(const Building& building) const;

    const MapUserInput& userInput_;
    const Map& map_;
    const MapRules& rules_;
    Buildings& buildings_;
    const std::vector<IMapPickups*> pickups_;
};

}  // namespace mapwright
