#pragma once
#include "features/offers/catalogue/OfferInfo.h"

namespace mapwright {

class Files;
class Sieve;
struct KwoWrapperGameConfig;

struct OffersData {
    std::vector<OfferInfo> offer;

    void Sift(const Sieve& sieve);
    void Fields(RecordFields& field) { field("offer", offer); }
};

using OfferList = std::vector<const OfferInfo*>;

// The catalogue of offers, Assets/Config/offersData.json. It is read once per launch, and serves all scenes. Searches
// follow its order; those for a single offer return the first match, or nullptr.
class OfferSettingsProvider {
public:
    OfferSettingsProvider(const KwoWrapperGameConfig& config, const Files& files);

    const std::vector<OfferInfo>& Offers() const { return data_.offer; }

    const OfferInfo* GetOffer(std::string_view offerId) const;
    const OfferInfo* GetOfferByItemID(ResourceId item) const;  // the offer that sells its cards
    const OfferInfo* GetFirstOrDefaultOfferByType(OfferType type) const;
    OfferList GetOffersWithTrigger(OfferTriggersId id, std::string_view name = {}) const;

private:
    const OffersData data_;
};

}  // namespace mapwright
