#include "world/connections/SignsAndPrices.h"

#include <algorithm>

#include "world/connections/FingerErrors.h"
#include "world/connections/IMapInputHandler.h"

namespace mapwright {
namespace {

constexpr float priceReach = 15;  // to both sides: fingers aim at its middle
constexpr Rect goods{-30, goodsFoot - 10, 60, 20};

bool HasGoods(const Building& building) { return building.generator && !building.generator->in.empty(); }

}  // namespace

float PriceHeight(const HexTile& land) {
    const bool isBuilt = land.building >= 0 || land.occupant == Occupant::MapObject;
    return isBuilt ? labelFoot : -16;
}

bool SignsAndPrices::IsForSale(Hex hex) const {
    auto* tile = map_.Find(hex);
    return tile && rules_.IsForSale(*tile);
}

bool SignsAndPrices::HasSigns(Hex hex) const {
    auto* building = buildings_.TryGetBuilding(hex);
    return building && building->open && building->spawned && IsInteractable(building->Type()) &&
           rules_.IsOwnedByPlayer(map_.At(hex));
}

// A player who wants the land taps its price or its middle, where a lesson's hand points. The upper edge of a price
// counts only for a finger right on it: a finger beside it may have missed the signs above.
float SignsAndPrices::DistanceToPrice(Hex land) const {
    const float height = PriceHeight(map_.At(land));
    const auto distanceUpTo = [&](float top) {
        return userInput_.DistanceToLabel(land, {-priceReach, height, 2 * priceReach, top - height});
    };
    return distanceUpTo(std::max(height + priceThickness / 2, 0.f)) == 0 ? 0 : distanceUpTo(0);
}

// Measures the distance to an area from the lowest row of signs up to the middle of the hex. It is no wider than most
// signs, since prices hang beside them.
float SignsAndPrices::DistanceToSigns(const Building& building) const {
    const float foot = HasGoods(building) && !userInput_.AreLabelsFar() ? goodsFoot : labelFoot;
    return userInput_.DistanceToLabel(building.hex, {-66, foot, 146, -foot});
}

Hex SignsAndPrices::FindLand() const {
    const Hex under = userInput_.CurrentHex();
    const bool isMeantForPickup =
        !IsForSale(under) && std::ranges::any_of(pickups_, [&](auto* each) { return each->Contains(under); });
    if (IsLessonOn() || HasSigns(under) || isMeantForPickup) return under;
    Hex nearest = under;
    float shortest = IsForSale(under) ? DistanceToPrice(under) : FingerErrors::besidePrice;
    for (Hex hex : under.Neighbours()) {
        if (!IsForSale(hex)) continue;
        const float distance = DistanceToPrice(hex);
        if (distance < shortest) shortest = distance, nearest = hex;
    }
    return nearest;
}

// On land that isn't for sale, only factories count: the goods that they need hang over the next hex and its lines.
Building* SignsAndPrices::FindBuilding() const {
    const Hex land = FindLand();
    const bool isForSale = IsForSale(land);
    if (IsLessonOn() || (!isForSale && userInput_.AreLabelsFar())) return nullptr;
    float nearest = isForSale ? DistanceToPrice(land) + FingerErrors::inFavourOfSigns : FingerErrors::besideBuilding;
    Building* found = nullptr;
    for (Hex hex : userInput_.CurrentHex().Neighbours()) {
        if (!HasSigns(hex)) continue;
        auto* building = buildings_.TryGetBuilding(hex);
        if (!isForSale && !HasGoods(*building)) continue;
        const float distance = isForSale ? DistanceToSigns(*building) : userInput_.DistanceToLabel(hex, goods);
        if (distance < nearest) nearest = distance, found = building;
    }
    return found;
}

bool SignsAndPrices::IsPriceMeant(Hex land) const {
    return !userInput_.closedPopup ||
           (!userInput_.closedPopupPlace.Contains(userInput_.PointOnLabel(land, {0, PriceHeight(map_.At(land))})) &&
            DistanceToPrice(land) < FingerErrors::besidePriceAtPopup);
}

}  // namespace mapwright
