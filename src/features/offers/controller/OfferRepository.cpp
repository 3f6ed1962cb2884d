#include "features/offers/controller/OfferRepository.h"

#include "features/offers/OffersAnalyticsNames.h"
#include "services/query/Query.h"
#include "services/wrapper/AnalyticsManager.h"

namespace mapwright {

const OfferInfo* IOfferProvider::TryGetOfferInfo(std::string_view offerId) const {
    return From(Offers()).FirstOrDefault([=](auto& offer) { return offer.offerId == offerId; });
}

void OfferRepository::Register(IOfferProvider& provider, Scope& scope) {
    std::erase_if(providers_, [](auto& entry) { return !*entry.isAlive; });
    if (std::ranges::count(providers_, &provider, &Entry::provider) == 0)
        providers_.push_back({&provider, scope.Alive()});
}

IOfferProvider* OfferRepository::TryGetProviderFromOfferId(std::string_view offerId) const {
    if (offerId.empty()) return nullptr;
    for (auto& [provider, isAlive] : providers_)
        if (*isAlive && provider->TryGetOfferInfo(offerId)) return provider;
    return nullptr;
}

const OfferInfo* OfferRepository::TryGetOfferInfo(std::string_view offerId) const {
    auto* provider = TryGetProviderFromOfferId(offerId);
    return provider ? provider->TryGetOfferInfo(offerId) : nullptr;
}

void OfferRepository::StartLogic() {
    if (std::exchange(isOffersTracked_, true)) return;
    std::string ids;
    for (auto& [provider, isAlive] : providers_) {
        if (!*isAlive) continue;
        for (auto& offer : provider->Offers()) ids += (ids.empty() ? "" : ", ") + offer.offerId;
    }
    analytics_.TrackEvent(Constants::Analytics::Offers::OFFERS, ids);
}

}  // namespace mapwright
