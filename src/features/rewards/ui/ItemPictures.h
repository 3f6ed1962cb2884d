#pragma once
#include "engine/widgets/Visuals.h"
#include "features/rewards/inventory/Inventory.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"

namespace mapwright {

// Shows pictures of what a level of the item costs: its card ("PriceCard" with "PriceItem" on it) and its inventory's
// currency ("PriceCurrency").
inline void ShowPricePictures(Node& view, const Inventory& feature, const InventoryItem& item,
                              const ResourceSettingsProvider& resources) {
    if (auto* card = feature.Cards().GetIconByRarity(item.settings.itemRarity))
        view.Find<Image>("PriceCard").Set(card->frame);
    view.Find<Image>("PriceItem").Set(item.settings.TryGetSmallIcon());
    if (auto* currency = resources.TryGetResourceType(feature.Rules().currency))
        view.Find<Image>("PriceCurrency").Set(currency->icon);
}

}  // namespace mapwright
