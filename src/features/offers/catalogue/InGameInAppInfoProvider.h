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

    std::vector<PriceAward> PricesOf(std::string_view productId) const;  // in the order of the table
    // Texts are in the current language. The price is the bare amount, or "Free" for an offer that isn't in the table.
    OfferPriceData GetOfferPriceData(const OfferInfo& offer) const;

private:
    const InGameInAppInfo table_;
};

}  // namespace mapwright
