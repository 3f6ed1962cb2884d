#include "features/offers/catalogue/OfferInfo.h"

#include "engine/base/Log.h"
#include "engine/data/PlaceOfName.h"
#include "services/query/Query.h"

namespace mapwright {

OfferTypeRules RulesOf(OfferType type) {
    switch (type) {
        case OfferType::SingleResource:
            return {.isListed = false};
        case OfferType::UniversalPack:
            return {.priority = 10};
        case OfferType::SkipTicket:
            return {.priority = 20, .hasInfo = false};
        case OfferType::TravelPack:
            return {.priority = 30};
        case OfferType::LegendaryPack:
            return {.priority = 40};
        case OfferType::BagWithCards:
            return {.priority = 50};
        case OfferType::StarterPack:
            return {.priority = 60, .isTimed = false};
        case OfferType::NoAds:
            return {.priority = 70};
        default:
            return {};
    }
}

void ResourceOffer::Fields(RecordFields& field) {
    field("resourcesId", resourcesId);
    field("count", count);
    field("extraCount", extraCount);
}

void DynamicResourceOffer::Fields(RecordFields& field) {
    field("resourcesId", resourcesId);
    field("cardId", cardId);
    field("minCount", minCount);
    field("multiplier", multiplier);
}

void CardOffer::Fields(RecordFields& field) {
    field("cardId", cardId);
    field("count", count);
}

void DynamicCardOffer::Fields(RecordFields& field) {
    field("cardId", cardId);
    field("minCount", minCount);
    field("multiplier", multiplier);
}

void UpgradableCardOfferData::Fields(RecordFields& field) {
    field("inventoryLevel", inventoryLevel);
    field("cardCount", cardCount);
}

void UpgradableCardOffer::Fields(RecordFields& field) {
    field("cardId", cardId);
    field("cardsData", cardsData);
}

std::vector<ResourceId> OfferInfo::AllCardIds() const {
    std::vector<ResourceId> ids;
    auto append = [&](auto& contents) {
        for (auto& content : contents) ids.push_back(content.cardId);
    };
    append(cardList);
    append(dynamicCardOffers);
    append(upgradableCardOffer);
    append(randomCardOffers);
    return ids;
}

bool OfferInfo::SellsCardsOf(ResourceId item) const {
    auto names = [=](auto& contents) { return From(contents).Any([=](auto& cards) { return cards.cardId == item; }); };
    return names(cardList) || names(dynamicCardOffers) || names(upgradableCardOffer);
}

bool OfferInfo::HasTrigger(OfferTriggersId id, std::string_view name) const {
    return From(offerTriggers).Any([=](auto& own) { return own.id == id && (name.empty() || own.name == name); });
}

void OfferInfo::Fields(RecordFields& field) {
    field("productOfferId", productOfferId);
    field("offerId", offerId);
    field("isEnabled", isEnabled);
    field("saleMultiplierCoef", saleMultiplierCoef);
    field("profitPercent", profitPercent);
    field("offerBuyType", offerBuyType);
    field("offerType", offerType);
    field("offerDurationSeconds", offerDurationSeconds);
    field("resources", resources);
    field("dynamicResourceOffers", dynamicResourceOffers);
    field("cardList", cardList);
    field("randomCardOffers", randomCardOffers);
    field("dynamicCardOffers", dynamicCardOffers);
    field("upgradableCardOffer", upgradableCardOffer);
    field("offerTriggersInfo", offerTriggersInfo);
    field.LeaveOut(offerTriggers);
    if (!field.Reading()) return;

    if (productOfferId.empty()) productOfferId = offerId;
    offerTriggers.clear();
    for (auto& info : offerTriggersInfo) {
        if (auto trigger = OfferTrigger::Create(info))
            offerTriggers.push_back(*trigger);
        else
            Log::Warning("OfferInfo", "{} goes without its trigger {}{}", offerId, WriteJson(info),
                         SeePlaceOf(info.type));
    }
}

}  // namespace mapwright
