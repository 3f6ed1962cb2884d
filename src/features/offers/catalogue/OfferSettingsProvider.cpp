#include "features/offers/catalogue/OfferSettingsProvider.h"

#include "services/query/Query.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {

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
