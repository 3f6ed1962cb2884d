#pragma once
#include <string_view>

#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

// Amounts travel as their low 32 bits.
constexpr int Low32(Amount amount) { return static_cast<int>(amount); }

enum class OfferOpenedBy { Player = 1, Game = 2 };

// What the modules of a map report to its analytics. The analytics listen to hexes, sectors, levels and the wallet
// themselves, so nothing else has to report those.
class IAnalyticsService {
public:
    virtual ~IAnalyticsService() = default;

    // For a window that shows something that the store sells, or that an ad brings.
    virtual void TrackIapOffer(std::string_view productId, std::string_view placement, OfferOpenedBy openedBy) = 0;
    virtual void TrackRewardedOffer(std::string_view placement) = 0;

    // The map's coins. `balance` is the one after an income. For a spending, it is the one before it on the main map,
    // but the one after it on the event's.
    virtual void TrackSoftIncome(std::string_view name, Amount amount, Amount balance) = 0;
    virtual void TrackSoftOutcome(std::string_view name, Amount amount, Amount balance) = 0;
};

// The analytics of a timed event. Bound as one of the two classes below, they hear of each change of its currencies,
// with the balance after it.
class IEventAnalyticsService {
public:
    virtual ~IEventAnalyticsService() = default;
    virtual void TrackCurrencyIncome(std::string_view name, Amount amount, Amount balance, std::string_view place) = 0;
    virtual void TrackCurrencyOutcome(std::string_view name, Amount amount, Amount balance, std::string_view place) = 0;
};
class ILostTreasuresAnalytics : public IEventAnalyticsService {};
class ICtAnalytics : public IEventAnalyticsService {};

// The hub's analytics. They hear of each change of its currencies, with the balance before it.
class IHubAnalytics {
public:
    virtual ~IHubAnalytics() = default;
    virtual void TrackHubCurrencyIncome(ResourceId currency, Amount amount, Amount balance, std::string_view place) = 0;
    virtual void TrackCurrencyOutcome(ResourceId currency, Amount amount, Amount balance, std::string_view place) = 0;
};

}  // namespace mapwright
