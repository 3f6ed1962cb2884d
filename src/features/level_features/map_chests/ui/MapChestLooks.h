#pragma once
#include "services/persistence/PlayStateData.h"

namespace mapwright {

// A glance tells what a chest asks for: wood is free, gold takes an ad. An offer is a stall.
struct MapChestLook {
    std::string_view animation, picture;
};
constexpr MapChestLook LookOf(MapChestType type) {
    if (type == MapChestType::Free) return {"ChestWood", "Assets/Pictures/Chests/chest_wood.svg"};
    if (type == MapChestType::Offer) return {"OfferStall", "Assets/Pictures/Offers/stall.svg"};
    return {"ChestGold", "Assets/Pictures/Chests/chest_gold.svg"};
}

}  // namespace mapwright
