#pragma once
#include "features/offers/catalogue/OfferTrigger.h"
#include "services/core/ids/ResourceId.h"

namespace mapwright {

enum class OfferBuyType {
    None,     // can't be bought
    InGame,   // for the price in the product table, or for a free copy of the pack
    InStore,  // granted at once: nothing costs real money on this device
};

constexpr auto NamesOf(OfferBuyType) {
    using enum OfferBuyType;
    return EnumNames<OfferBuyType>({{None, "None"}, {InGame, "InGame"}, {InStore, "InStore"}});
}

enum class OfferType {
    None,
    SingleResource,
    UniversalPack,
    StarterPack,
    TravelPack,
    LegendaryPack,
    NoAds,
    SkipTicket,
    BagWithCards,
};

constexpr auto NamesOf(OfferType) {
    using enum OfferType;
    return EnumNames<OfferType>({{None, "None"},
                                 {SingleResource, "SingleResource"},
                                 {UniversalPack, "UniversalPack"},
                                 {StarterPack, "StarterPack"},
                                 {TravelPack, "TravelPack"},
                                 {LegendaryPack, "LegendaryPack"},
                                 {NoAds, "NoAds"},
                                 {SkipTicket, "SkipTicket"},
                                 {BagWithCards, "BagWithCards"}});
}

// Everything that depends on an offer's type.
struct OfferTypeRules {
    int priority = 0;      // if several offers are proposed together, the highest starts; 0 never starts
    bool isTimed = true;   // it shows its clock and ends with it
    bool hasInfo = true;   // a window tells more about its contents
    bool isListed = true;  // the reward window lists what it gave
};
OfferTypeRules RulesOf(OfferType type);

struct ResourceOffer {
    ResourceId resourcesId;
    int count = 0, extraCount = 0;  // both are granted; the shop shows the second as a bonus

    void Fields(RecordFields& field);
};

// Stars in proportion to the price of the item's next level, or coins in proportion to the income.
struct DynamicResourceOffer {
    ResourceId resourcesId, cardId;
    int minCount = 0;
    float multiplier = 0;

    void Fields(RecordFields& field);
};

struct CardOffer {
    ResourceId cardId;
    int count = 0;

    void Fields(RecordFields& field);
};
using RandomCardOffer = CardOffer;  // its id is that of a random card

// Cards whose number depends on how many are missing for the item's next level.
struct DynamicCardOffer {
    ResourceId cardId;
    int minCount = 0, multiplier = 0;

    void Fields(RecordFields& field);
};

struct UpgradableCardOfferData {
    int inventoryLevel = 0, cardCount = 0;

    void Fields(RecordFields& field);
};

// Cards whose number depends on the item's level.
struct UpgradableCardOffer {
    ResourceId cardId;
    std::vector<UpgradableCardOfferData> cardsData;

    void Fields(RecordFields& field);
};

// An offer as configured in the catalogue, or in the document of the feature that owns it.
struct OfferInfo {
    std::string productOfferId;  // several offers may share one; by default, it is the offer's id
    std::string offerId;         // by default, also the id of its clock: see OfferRules
    bool isEnabled = true;
    int saleMultiplierCoef = 3, profitPercent = 40;
    OfferBuyType offerBuyType = OfferBuyType::None;
    OfferType offerType = OfferType::None;
    int offerDurationSeconds = 40;
    std::vector<ResourceOffer> resources;
    std::vector<DynamicResourceOffer> dynamicResourceOffers;
    std::vector<CardOffer> cardList;
    std::vector<RandomCardOffer> randomCardOffers;
    std::vector<DynamicCardOffer> dynamicCardOffers;
    std::vector<UpgradableCardOffer> upgradableCardOffer;
    std::vector<TriggerInfo> offerTriggersInfo;

    std::vector<OfferTrigger> offerTriggers;  // made when this is read; invalid ones are logged and left out

    std::vector<ResourceId> AllCardIds() const;  // the random ones last
    bool SellsCardsOf(ResourceId item) const;
    // With a name, only a trigger for that guide or window counts.
    bool HasTrigger(OfferTriggersId id, std::string_view name = {}) const;

    void Fields(RecordFields& field);
};

}  // namespace mapwright
