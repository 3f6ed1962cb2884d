#pragma once
#include "services/persistence/PlayStateData.h"

namespace mapwright {

// The look of a chest shows what it costs: a wooden chest is free, a golden one takes an ad. An offer is a stall.
struct MapChestLook {
    std::string_view animation, picture;
};
constexpr MapChestLook LookOf(MapChestType type) {
    if (type == MapChestType::Free) return {"ChestWood", "Assets/Pictures/Chests/chest_wood.svg"};
    if (type == MapChestType::Offer) return {"OfferStall", "Assets/Pictures/Offers/stall.svg"};
    return {"ChestGold", "Assets/Pictures/Chests/chest_gold.svg"};
}

}  // namespace mapwright
