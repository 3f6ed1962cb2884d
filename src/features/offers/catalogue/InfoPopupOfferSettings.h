#pragma once
#include "engine/data/Record.h"
#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Rarity.h"

namespace mapwright {

enum class RewardType { Resources, Cards, RandomCard };

constexpr auto NamesOf(RewardType) {
    using enum RewardType;
    return EnumNames<RewardType>({{Resources, "Resources"}, {Cards, "Cards"}, {RandomCard, "RandomCard"}});
}

// How to describe one thing that offers can contain. Without a key, the thing's own name or description is used.
struct CardResourceType {
    RewardType type = RewardType::Resources;
    ResourceId itemId, resourceId;
    Rarity rarity = Rarity::Common;  // of a random card
    std::string nameKey, descriptionKey;
    int displayPriority = 0;  // higher ones are listed first

    ResourceId Guid() const;  // for a random card, the name of its rarity
    void Fields(RecordFields& field);
};

// Read from Assets/Settings/OfferContents.json.
struct InfoPopupOfferSettings {
    std::vector<CardResourceType> resourceTypes;

    CardResourceType GetFirstData(ResourceId guid) const;  // an empty one if there is none
    int GetItemPriority(ResourceId guid) const { return GetFirstData(guid).displayPriority; }

    void Fields(RecordFields& field) { field("resourceTypes", resourceTypes); }
};

}  // namespace mapwright
