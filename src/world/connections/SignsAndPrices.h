#pragma once
#include "world/connections/MapUserInput.h"
#include "world/economy/Buildings.h"
#include "world/map/MapRules.h"

namespace mapwright {

class IMapPickups;

// Where labels hang on their hex, both for drawing them and for finding them under a finger: in the lower part of the
// hex, with prices on free land a little higher. In label points, from the middle of the hex.
inline constexpr float labelWidth = 172;  // of the widest, a little less than a hex
inline constexpr float labelFoot = -52;   // the middle of a single row
inline constexpr float goodsFoot = -80;   // the middle of the row of goods that a factory needs, under its product
inline constexpr float priceThickness = 52;
float PriceHeight(const HexTile& land);

// Decides whether a finger is meant for a building's signs or for a price. Signs hang over the lower edge of their
// building's hex, beside the prices of the land there. A finger that misses a sign, or something to pick up, must not
// buy land.
class SignsAndPrices {
public:
    SignsAndPrices(const MapUserInput& userInput, const Map& map, const MapRules& rules, Buildings& buildings,
                   std::vector<IMapPickups*> pickups)
        : userInput_(userInput), map_(map), rules_(rules), buildings_(buildings), pickups_(std::move(pickups)) {}

    bool IsForSale(Hex hex) const;
    // The land whose price is meant, which may hang over the finger's hex; otherwise the finger's hex.
    Hex FindLand() const;
    // The building whose sign is meant; nullptr if the land is.
    Building* FindBuilding() const;
    // False for a finger that closes a popup, unless the price was visible and the finger was aimed at it.
    bool IsPriceMeant(Hex land) const;

private:
    // In a lesson, only the hex under the finger counts.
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
