#include "world/connections/SignsAndPrices.h"

#include <algorithm>

#include "world/connections/FingerErrors.h"
#include "world/connections/IMapInputHandler.h"

namespace mapwright {
namespace {

constexpr float priceReach = 15;  // to both sides: fingers aim at its middle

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
           rules_.IsMine(map_.At(hex));
}

// Who wants the land taps its price or its middle, where hands point.
float SignsAndPrices::DistanceToPrice(Hex land) const {
    const float height = PriceHeight(map_.At(land));
    return userInput_.DistanceToLabel(land,
                                      {-priceReach, height, 2 * priceReach, std::max(-height, priceThickness / 2)});
}

// From its lowest row up to its middle.
float SignsAndPrices::DistanceToSigns(const Building& building) const {
    const bool showsGoods = building.generator && !building.generator->in.empty() && !userInput_.AreLabelsFar();
    const float foot = showsGoods ? goodsFoot : labelFoot;
    return userInput_.DistanceToLabel(building.hex, {-labelWidth / 2, foot, labelWidth, -foot});
}

Hex SignsAndPrices::FindLand() const {
    const Hex under = userInput_.CurrentHex();
    const bool isMeantForPickup = std::ranges::any_of(pickups_, [&](auto* each) { return each->Contains(under); });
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

Building* SignsAndPrices::FindBuilding() const {
    const Hex land = FindLand();
    if (!IsForSale(land) || IsLessonOn()) return nullptr;
    float nearest = DistanceToPrice(land) + FingerErrors::inFavourOfSigns;
    Building* found = nullptr;
    for (Hex hex : userInput_.CurrentHex().Neighbours()) {
        if (!HasSigns(hex)) continue;
        auto* building = buildings_.TryGetBuilding(hex);
        const float distance = DistanceToSigns(*building);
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
