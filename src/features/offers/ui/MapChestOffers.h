#pragma once
#include "features/level_features/map_chests/ui/MapChestDialogs.h"
#include "features/offers/controller/OfferController.h"

namespace mapwright {

class Buildings;
class OfferWindowController;

// Some chests on the map contain an offer: this chooses it and shows its window.
class MapChestOffers : public IMapChestOffers {
public:
    MapChestOffers(OfferController& offers, const OfferSettingsProvider& catalogue, OfferWindowController& windows,
                   const Buildings& buildings, InventoryFeature& inventory)
        : offers_(offers), catalogue_(catalogue), windows_(windows), buildings_(buildings), inventory_(inventory) {}

    Flow<> ShowOffer() override;

private:
    std::vector<ResourceId> GetUniqueResources() const;
    bool TryCreateOfferFor(ResourceId resource);

    OfferController& offers_;
    const OfferSettingsProvider& catalogue_;
    OfferWindowController& windows_;
    const Buildings& buildings_;
    InventoryFeature& inventory_;
};

}  // namespace mapwright
