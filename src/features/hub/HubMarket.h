#pragma once
#include <map>

#include "engine/flow/Signals.h"
#include "engine/math/Geometry.h"
#include "features/hub/HubBuildingService.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class AlarmOfflineClockManager;
class InventoryRepository;
class RewardService;
class WalletService;

// The record "hubShop".
struct HubMarketData {
    std::map<int, int> purchasedOffersInfo;  // how often each offer was bought today, by its number
    int currentOffersSequenceIndex = -1;     // of today's set
    int totalOffersSequenceIndex = 0;        // how many sets there have been so far

    void Fields(RecordFields& field);
};

// Raised for each purchase.
struct HubMarketPurchaseSignal {
    ResourceId itemGuid;
    std::string itemName;  // the key of its text
    int currentPurchaseIndex = 0, purchaseLimit = 0;
    ResourceId currencyName;
    int sequenceIndex = 0;
};

// Sells a set of offers for a day, each a limited number of times. The next set comes at local midnight.
class HubMarket {
public:
    struct Services {
        const HubBuildingService& buildings;
        WalletService& wallet;
        RewardService& rewards;
        InventoryRepository& inventory;
        AlarmOfflineClockManager& clocks;
        SaveService& saves;
        Signals& signals;
        const TimeService& time;
    };
    static constexpr std::string_view MARKET_RESET_CLOCK_KEY = "hubMarketResetAlarmClock";

    explicit HubMarket(const Services& services);

    // Call this before showing the offers: it starts a new day if the last one is over.
    void BeginDay();
    std::int64_t DayEnd() const;
    Event<> DayBegan;
    int SequenceNumber() const { return data_->currentOffersSequenceIndex + 1; }  // of today's set

    const std::vector<HubMarkerOffer>& Offers() const;  // today's
    int PurchasesLeft(const HubMarkerOffer& offer) const;
    // True if `id` can only give cards of items that are already at their top level.
    bool IsOfferMaxLevel(ResourceId id) const;

    Refusal Check(const HubMarkerOffer& offer) const;
    Refusal TryBuy(const HubMarkerOffer& offer, Vec2 place);  // what was bought flies from there

private:
    void ResetData();

    const Services services_;
    SaveSlot<HubMarketData> data_;
    Connection midnight_;
};

}  // namespace mapwright
