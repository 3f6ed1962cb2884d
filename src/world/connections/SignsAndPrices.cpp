#include "world/connections/SignsAndPrices.h"

namespace mapwright {
namespace {

// As labels are drawn: so far below the middle of their hex, and so far to both sides.
constexpr float foot = -52, signReach = 66, priceReach = 45;

}  // namespace

bool SignsAndPrices::IsOnLandForSale() const {
    auto* tile = map_.Find(userInput_.CurrentHex());
    return tile && tile->allowOpen && !rules_.IsMine(*tile);
}

// Over a building the price makes way for it.
float SignsAndPrices::PriceHeight() const {
    auto& tile = map_.At(userInput_.CurrentHex());
    return tile.building >= 0 || tile.occupant == Occupant::MapObject ? foot : 0;
}

Building* SignsAndPrices::FindBuilding() const {
    constexpr float caution = 12;  // of two that are as near, the sign costs nothing
    if (!IsOnLandForSale() || userInput_.AllowedDownHex() || userInput_.AllowedUpHex()) return nullptr;
    const Hex land = userInput_.CurrentHex();
    // Who wants the land taps its price or its middle, where hands point.
    float nearest = caution + std::min(userInput_.DistanceToLabel(land, PriceHeight(), priceReach),
                                       userInput_.DistanceToLabel(land, 0, 0));
    Building* found = nullptr;
    for (Hex hex : land.Neighbours()) {
        auto* building = buildings_.TryGetBuilding(hex);
        if (!building || !building->open || !building->spawned || !IsInteractable(building->Type()) ||
            !rules_.IsMine(map_.At(hex)))
            continue;
        const float distance = userInput_.DistanceToLabel(hex, foot, signReach);
        if (distance < nearest) nearest = distance, found = building;
    }
    return found;
}

bool SignsAndPrices::IsPriceMeant() const {
    constexpr float farthest = 30;
    if (!userInput_.closedPopup) return true;
    const Hex land = userInput_.CurrentHex();
    return !userInput_.closedPopupPlace.Contains(userInput_.PointOnLabel(land, {0, PriceHeight()})) &&
           userInput_.DistanceToLabel(land, PriceHeight(), priceReach) < farthest;
}

}  // namespace mapwright
