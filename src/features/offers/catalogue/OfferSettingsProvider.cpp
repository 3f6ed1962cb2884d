#include "features/offers/catalogue/OfferSettingsProvider.h"

#include "services/core/ids/ResourceIds.h"
#include "services/core/resources/KnownResources.h"
#include "services/query/Query.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {

namespace {

// Whether the player gets anything: a misspelt "count" is 0. Other contents grow with the player's income or items.
bool HasCount(const CardOffer& cards) { return cards.count > 0; }
bool HasCount(const ResourceOffer& content) {
    return content.count > 0 || content.extraCount > 0 || Constants::UserResource::IsNoAds(content.resourcesId);
}
bool HasCount(const UpgradableCardOffer& cards) {
    return std::ranges::any_of(cards.cardsData, [](auto& step) { return step.cardCount > 0; });
}
bool HasCount(const auto&) { return true; }

bool IsEmptyPack(const OfferInfo& info) {
    const bool isPack = RulesOf(info.offerType).priority > 0 && info.offerType != OfferType::NoAds;
    return isPack && info.resources.empty() && info.dynamicResourceOffers.empty() && info.AllCardIds().empty();
}

}  // namespace

// Removes offers with contents that can't be granted, so that nobody pays for them, and packs that list no contents.
// Other offers without contents stay: their features know what they sell.
void OffersData::Sift(const Sieve& sieve) {
    std::erase_if(offer, [&](OfferInfo& info) {
        bool isWhole = true;
        auto keepKnown = [&](auto& contents, auto id) {
            const auto listed = contents.size();
            sieve.Keep(info.offerId, contents,
                       [=](auto& content) { return FindKnownResource(content.*id) && HasCount(content); });
            isWhole &= contents.size() == listed;
        };
        keepKnown(info.resources, &ResourceOffer::resourcesId);
        keepKnown(info.dynamicResourceOffers, &DynamicResourceOffer::resourcesId);
        keepKnown(info.cardList, &CardOffer::cardId);
        keepKnown(info.randomCardOffers, &RandomCardOffer::cardId);
        keepKnown(info.dynamicCardOffers, &DynamicCardOffer::cardId);
        keepKnown(info.upgradableCardOffer, &UpgradableCardOffer::cardId);
        return !isWhole;
    });
    sieve.Keep("offer", offer, std::not_fn(IsEmptyPack));
}

OfferSettingsProvider::OfferSettingsProvider(const KwoWrapperGameConfig& config, const Files& files)
    : data_(ReadTunedOrShipped<OffersData>(config, files, "offersData",
                                           [](const OffersData& data) { return !data.offer.empty(); })) {}

const OfferInfo* OfferSettingsProvider::GetOffer(std::string_view offerId) const {
    return From(Offers()).FirstOrDefault([=](auto& offer) { return offer.offerId == offerId; });
}

const OfferInfo* OfferSettingsProvider::GetOfferByItemID(ResourceId item) const {
    return From(Offers()).FirstOrDefault([=](auto& offer) { return offer.SellsCardsOf(item); });
}

const OfferInfo* OfferSettingsProvider::GetFirstOrDefaultOfferByType(OfferType type) const {
    return From(Offers()).FirstOrDefault([=](auto& offer) { return offer.offerType == type; });
}

OfferList OfferSettingsProvider::GetOffersWithTrigger(OfferTriggersId id, std::string_view name) const {
    OfferList found;
    for (auto& offer : Offers())
        if (offer.HasTrigger(id, name)) found.push_back(&offer);
    return found;
}

}  // namespace mapwright
