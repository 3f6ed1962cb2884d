#include "world/connections/SignsAndPrices.h"

namespace mapwright {
namespace {

constexpr float priceReach = 15;                // to both sides: fingers aim at its middle
constexpr Rect signs{-66, labelFoot, 146, 52};  // from the row below a building up to its advisor

}  // namespace

float PriceHeight(const HexTile& land) {
    const bool isBuilt = land.building >= 0 || land.occupant == Occupant::MapObject;
    return isBuilt ? labelFoot : -16;
}

bool SignsAndPrices::IsForSale(Hex hex) const {
    auto* tile = map_.Find(hex);
    return tile && tile->allowOpen && !rules_.IsMine(*tile);
}

bool SignsAndPrices::HasSigns(Hex hex) const {
    auto* building = buildings_.TryGetBuilding(hex);
    return building && building->open && building->spawned && IsInteractable(building->Type()) &&
           rules_.IsMine(map_.At(hex));
}

// Who wants the land taps its price or its middle, where hands point.
float SignsAndPrices::DistanceToPrice(Hex land) const {
    const float height = PriceHeight(map_.At(land));
    return userInput_.DistanceToLabel(land, {-priceReach, height, 2 * priceReach, -height});
}

Hex SignsAndPrices::FindLand() const {
    constexpr float farthest = 40;  // from a price that hangs over land without one
    const Hex under = userInput_.CurrentHex();
    if (IsLessonOn() || HasSigns(under)) return under;
    Hex nearest = under;
    float shortest = IsForSale(under) ? DistanceToPrice(under) : farthest;
    for (Hex hex : under.Neighbours()) {
        if (!IsForSale(hex)) continue;
        const float distance = DistanceToPrice(hex);
        if (distance < shortest) shortest = distance, nearest = hex;
    }
    return nearest;
}

Building* SignsAndPrices::FindBuilding() const {
    constexpr float caution = 12;  // of two that are as near, the sign costs nothing
    const Hex land = FindLand();
    if (!IsForSale(land) || IsLessonOn()) return nullptr;
    float nearest = DistanceToPrice(land) + caution;
    Building* found = nullptr;
    for (Hex hex : userInput_.CurrentHex().Neighbours()) {
        if (!HasSigns(hex)) continue;
        const float distance = userInput_.DistanceToLabel(hex, signs);
        if (distance < nearest) nearest = distance, found = buildings_.TryGetBuilding(hex);
    }
    return found;
}

bool SignsAndPrices::IsPriceMeant(Hex land) const {
    constexpr float farthest = 30;
    return !userInput_.closedPopup ||
           (!userInput_.closedPopupPlace.Contains(userInput_.PointOnLabel(land, {0, PriceHeight(map_.At(land))})) &&
            DistanceToPrice(land) < farthest);
}

}  // namespace mapwright
