#pragma once

namespace mapwright {

class GpmService;
class InGameInAppInfoProvider;
class InventoryRepository;
class PriceIncrementDataLayer;
class ResourceSettingsProvider;
struct InfoPopupOfferSettings;
struct VisualOfferSettings;

// What offers are made from; the container has it.
struct OfferServices {
    OfferServices(InventoryRepository& inventory, const InfoPopupOfferSettings& infos,
                  const ResourceSettingsProvider& resources, GpmService& gpm, const PriceIncrementDataLayer& increments,
                  const VisualOfferSettings& visuals, const InGameInAppInfoProvider& products)
        : inventory(inventory),
          infos(infos),
          resources(resources),
          gpm(gpm),
          increments(increments),
          visuals(visuals),
          products(products) {}

    InventoryRepository& inventory;
    const InfoPopupOfferSettings& infos;
    const ResourceSettingsProvider& resources;
    GpmService& gpm;
    const PriceIncrementDataLayer& increments;
    const VisualOfferSettings& visuals;
    const InGameInAppInfoProvider& products;
};

}  // namespace mapwright
