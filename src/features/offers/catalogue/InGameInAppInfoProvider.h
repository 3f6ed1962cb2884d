#pragma once
#include "engine/data/Record.h"
#include "services/core/resources/PriceAward.h"

namespace mapwright {

class Files;
struct KwoWrapperGameConfig;
struct OfferInfo;

struct InGameProductConfig {
    std::string productId;
    PriceAward offlinePriceString;

    void Fields(RecordFields& field) {
        field("productId", productId);
        field("offlinePriceString", offlinePriceString);
    }
};

struct InGameInAppInfo {
    std::vector<InGameProductConfig> inGameInAppInfos;
    void Fields(RecordFields& field) { field("inGameInAppInfos", inGameInAppInfos); }
};

// The texts on an offer's button and on the sign beside it, if there is one.
struct OfferPriceData {
    std::string localizedPrice, localizedSalePrice;
    PriceAward price;  // empty for an offer without one
};

// Prices in the game's own currencies, from Assets/Config/inGameInAppInfoJson.json. Each scene reads them again.
class InGameInAppInfoProvider {
public:
    InGameInAppInfoProvider(const KwoWrapperGameConfig& config, const Files& files);

    // In the order of the table. An offer that isn't in it costs what its product does, which several may share.
    std::vector<PriceAward> PricesOf(const OfferInfo& offer) const;
    // Texts are in the current language. The price is the bare amount, or "Free" for an offer without one.
    OfferPriceData GetOfferPriceData(const OfferInfo& offer) const;

private:
    const InGameInAppInfo table_;
};

}  // namespace mapwright
