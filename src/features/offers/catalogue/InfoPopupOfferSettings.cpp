#include "features/offers/catalogue/InfoPopupOfferSettings.h"

#include "services/query/Query.h"

namespace mapwright {

ResourceId CardResourceType::Guid() const {
    if (type == RewardType::RandomCard) return NameOf(rarity);
    return type == RewardType::Cards ? itemId : resourceId;
}

void CardResourceType::Fields(RecordFields& field) {
    field("type", type);
    field("itemId", itemId);
    field("resourceId", resourceId);
    field("rarity", rarity);
    field("nameKey", nameKey);
    field("descriptionKey", descriptionKey);
    field("displayPriority", displayPriority);
}

CardResourceType InfoPopupOfferSettings::GetFirstData(ResourceId guid) const {
    auto* found = From(resourceTypes).FirstOrDefault([=](auto& entry) { return entry.Guid() == guid; });
    return found ? *found : CardResourceType();
}

}  // namespace mapwright
