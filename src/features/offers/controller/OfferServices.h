#pragma once

namespace mapwright {

class GpmService;
class InGameInAppInfoProvider;
class InventoryRepository;
class PriceIncrementDataLayer;
class ResourceSettingsProvider;
struct InfoPopupOfferSettings;
struct VisualOfferSettings;

// The services from which offers are made; the container provides them.
struct OfferServices {
    InventoryRepository& inventory;
    const InfoPopupOfferSettings& infos;
    const ResourceSettingsProvider& resources;
    GpmService& gpm;
    const PriceIncrementDataLayer& increments;
    const VisualOfferSettings& visuals;
    const InGameInAppInfoProvider& products;
};

}  // namespace mapwright
