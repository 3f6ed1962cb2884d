#pragma once
#include <string>
#include <vector>

#include "services/core/catalogues/Catalogue.h"
#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Rarity.h"
#include "services/core/resources/RewardInfo.h"

namespace mapwright {

// How a card of one rarity looks.
struct CardData {
    ResourceId guid;  // of the family's random card of that rarity
    Rarity rarity = Rarity::Common;
    std::string singleIcon, doubleIcon;
    std::string frame, shiftCard;  // face and back of the large card

    void Fields(auto& field) {
        field("guid", guid);
        field("rarity", rarity);
        field("singleIcon", singleIcon);
        field("doubleIcon", doubleIcon);
        field("frame", frame);
        field("shiftCard", shiftCard);
    }
};

// How the cards of one family look.
struct CardSettings {
    CardSubtype cardSubtype = CardSubtype::Item;
    CardSubtype randomCardSubtype = CardSubtype::RandomItem;
    Catalogue<CardData> cardData;
    std::string randomCardIcon;
    std::string chestCard = "ChestCard";  // the layout of a card that is shown as a reward

    // Returns nullptr if the family has no such card.
    const CardData* GetIconByRarity(Rarity rarity) const {
        return From(cardData.All()).FirstOrDefault([=](const CardData& card) { return card.rarity == rarity; });
    }
    const CardData* GetIconByGuid(ResourceId guid) const { return cardData.Find(guid); }

    void Fields(auto& field) {
        field("cardSubtype", cardSubtype);
        field("randomCardSubtype", randomCardSubtype);
        field("cardData", cardData);
        field("randomCardIcon", randomCardIcon);
        field("chestCard", chestCard);
    }
};

struct ChestData {
    ResourceId guid;
    Rarity rarity = Rarity::Common;
    std::string icon;
    std::string body, cap, openCap;  // parts of the large picture

    void Fields(auto& field) {
        field("guid", guid);
        field("rarity", rarity);
        field("icon", icon);
        field("body", body);
        field("cap", cap);
        field("openCap", openCap);
    }
};
using ChestSettings = Catalogue<ChestData>;

}  // namespace mapwright
