#pragma once
#include "features/offers/catalogue/OfferInfo.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

class Sieve;

// What one claim or purchase gives.
struct LostTreasuresOfferReward {
    bool isReward = false;  // it costs an ad; otherwise it is free, or has the offer's price
    std::vector<ResourceOffer> resources;
    std::vector<CardOffer> cardList;

    std::vector<RewardData> AllRewards() const;  // currencies first
    void Fields(RecordFields& field);
};

// An offer with stages, each of which can be taken once a day.
struct LostTreasuresOfferInfo {
    OfferInfo offerInfo;
    std::vector<LostTreasuresOfferReward> offerRewards;

    // Whether any stage costs an ad. Such an offer is never sold: its other stages are free.
    bool IsDailyOffer() const;
    int OfferDailyPurchaseLimit() const { return static_cast<int>(offerRewards.size()); }
    bool IsUsable() const;
    void Fields(RecordFields& field);
};

// The document `lostTreasuresOfferInfo`, with the offers in the order in which the shop shows them.
struct LostTreasuresOfferConfig {
    std::vector<LostTreasuresOfferInfo> offers;

    void Sift(const Sieve& sieve);
    bool IsUsable() const { return !offers.empty(); }
    void Fields(RecordFields& field) { field("offers", offers); }
};

}  // namespace mapwright
