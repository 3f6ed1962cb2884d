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

// What stands on an offer's button, and on the sign beside it, if it has one.
struct OfferPriceData {
    std::string localizedPrice, localizedSalePrice;
    PriceAward price;  // nothing for an offer without one
};

// The prices of what is paid in a currency of the game, Assets/Config/inGameInAppInfoJson.json. Each scene reads them.
class InGameInAppInfoProvider {
public:
    InGameInAppInfoProvider(const KwoWrapperGameConfig& config, const Files& files);

    std::vector<PriceAward> PricesOf(std::string_view productId) const;  // in the order of the table
    // In the language of this moment. The price is the bare amount, or "Free" for an offer that the table doesn't name.
    OfferPriceData GetOfferPriceData(const OfferInfo& offer) const;

private:
    const InGameInAppInfo table_;
};

}  // namespace mapwright
