#pragma once
#include <string_view>

#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

// Analytics gets only the low 32 bits of an amount.
constexpr int Low32(Amount amount) { return static_cast<int>(amount); }

enum class OfferOpenedBy { Player = 1, Game = 2 };

// What the modules of a map report to its analytics. Changes of hexes, sectors, levels and the wallet don't have to be
// reported: the analytics listen to them.
class IAnalyticsService {
public:
    virtual ~IAnalyticsService() = default;

    // Call these when a window offers something that the store sells, or that the player gets for watching an ad.
    virtual void TrackIapOffer(std::string_view productId, std::string_view placement, OfferOpenedBy openedBy) = 0;
    virtual void TrackRewardedOffer(std::string_view placement) = 0;

    // Report that the map's coins were earned or spent. `balance` is the balance after an income. For spending, it is
    // the balance before it on the main map, but after it on the event's map.
    virtual void TrackSoftIncome(std::string_view name, Amount amount, Amount balance) = 0;
    virtual void TrackSoftOutcome(std::string_view name, Amount amount, Amount balance) = 0;
};

// The analytics of a timed event. A service bound as one of the two classes below is called when the player gains or
// spends the event's currencies, with the balance after it.
class IEventAnalyticsService {
public:
    virtual ~IEventAnalyticsService() = default;
    virtual void TrackCurrencyIncome(std::string_view name, Amount amount, Amount balance, std::string_view place) = 0;
    virtual void TrackCurrencyOutcome(std::string_view name, Amount amount, Amount balance, std::string_view place) = 0;
};
class ILostTreasuresAnalytics : public IEventAnalyticsService {};
class ICtAnalytics : public IEventAnalyticsService {};

// The hub's analytics. They are called for each change of the hub's currencies, with the balance before it.
class IHubAnalytics {
public:
    virtual ~IHubAnalytics() = default;
    virtual void TrackHubCurrencyIncome(ResourceId currency, Amount amount, Amount balance, std::string_view place) = 0;
    virtual void TrackCurrencyOutcome(ResourceId currency, Amount amount, Amount balance, std::string_view place) = 0;
};

}  // namespace mapwright
