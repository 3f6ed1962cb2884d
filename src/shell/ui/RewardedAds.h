#pragma once
#include <string>

#include "engine/flow/Flow.h"

namespace mapwright {

class AdsService;
class HintPopupService;
class IAnalyticsService;
class Node;
class SkipTicketFeature;

// Shows ads for buttons whose reward costs an ad, or a ticket instead.
class RewardedAds {
public:
    RewardedAds(AdsService& ads, SkipTicketFeature& tickets, HintPopupService& hints, IAnalyticsService& analytics)
        : ads_(ads), tickets_(tickets), hints_(hints), analytics_(analytics) {}

    // Returns true if the reward is to be granted. If there is no ad, a hint at the button says so.
    Flow<bool> Show(KeptText placement, const Node& button);
    // Returns a function that shows this hint, for rules that ask for the ad themselves.
    std::function<void()> MakeUnavailableHint(const Node& button);
    // Reports to analytics that the ad is offered, unless a ticket would replace it.
    void TrackOffer(std::string_view placement);

    bool AreTicketsOn() const;
    bool HasTicket() const;
    std::string Sign() const;
    [[nodiscard]] Connection OnSignChanged(std::function<void()> handler);

private:
    AdsService& ads_;
    SkipTicketFeature& tickets_;
    HintPopupService& hints_;
    IAnalyticsService& analytics_;
};

}  // namespace mapwright
