#include "features/offers/catalogue/InGameInAppInfoProvider.h"

#include "engine/data/Localization.h"
#include "features/offers/catalogue/OfferInfo.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {

InGameInAppInfoProvider::InGameInAppInfoProvider(const KwoWrapperGameConfig& config, const Files& files)
    : table_(ReadTunedOrShipped<InGameInAppInfo>(config, files, "inGameInAppInfoJson",
                                                 [](auto& table) { return !table.inGameInAppInfos.empty(); })) {}

std::vector<PriceAward> InGameInAppInfoProvider::PricesOf(const OfferInfo& offer) const {
    std::vector<PriceAward> prices;
    for (auto* id : {&offer.offerId, &offer.productOfferId}) {
        for (auto& product : table_.inGameInAppInfos)
            if (product.productId == *id) prices.push_back(product.offlinePriceString);
        if (!prices.empty()) break;
    }
    return prices;
}

OfferPriceData InGameInAppInfoProvider::GetOfferPriceData(const OfferInfo& offer) const {
    using namespace Constants::Localization::Global;
    const auto prices = PricesOf(offer);
    if (prices.empty() || offer.offerBuyType == OfferBuyType::InStore)
        return {Localized(BUY_KEY), {}, {}};  // this text says "Free", since no store charges money
    return {std::to_string(prices.front().amount), Localized(SALE_KEY), prices.front()};
}

}  // namespace mapwright
