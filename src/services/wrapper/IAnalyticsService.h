#pragma once
#include <string_view>

#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

// Amounts travel as their low 32 bits.
constexpr int Low32(Amount amount) { return static_cast<int>(amount); }

enum class OfferOpenedBy { Player = 1, Game = 2 };

// What the rooms of a map report to its analytics. Hexes, sectors, levels and every change of the wallet are heard by
// the analytics themselves: nobody reports those.
class IAnalyticsService {
public:
    virtual ~IAnalyticsService() = default;

    // A window shows something that is bought in the store, or that an ad brings.
    virtual void TrackIapOffer(std::string_view productId, std::string_view placement, OfferOpenedBy openedBy) = 0;
    virtual void TrackRewardedOffer(std::string_view placement) = 0;

    // The map's coins. An income names the balance after it; a spending names the balance before it on the main map,
    // and the one after it on the event's.
    virtual void TrackSoftIncome(std::string_view name, Amount amount, Amount balance) = 0;
    virtual void TrackSoftOutcome(std::string_view name, Amount amount, Amount balance) = 0;
};

// A timed event that binds its analytics as one of the two classes below hears of its currencies, with the balance
// after the change.
class IEventAnalyticsService {
public:
    virtual ~IEventAnalyticsService() = default;
    virtual void TrackCurrencyIncome(std::string_view name, Amount amount, Amount balance, std::string_view place) = 0;
    virtual void TrackCurrencyOutcome(std::string_view name, Amount amount, Amount balance, std::string_view place) = 0;
};
class ILostTreasuresAnalytics : public IEventAnalyticsService {};
class ICtAnalytics : public IEventAnalyticsService {};

// The hub hears of its currencies, with the balance before the change.
class IHubAnalytics {
public:
    virtual ~IHubAnalytics() = default;
    virtual void TrackHubCurrencyIncome(ResourceId currency, Amount amount, Amount balance, std::string_view place) = 0;
    virtual void TrackCurrencyOutcome(ResourceId currency, Amount amount, Amount balance, std::string_view place) = 0;
};

}  // namespace mapwright
