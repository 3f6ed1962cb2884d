#pragma once
#include "features/events/battle_pass/ActiveBattlePassState.h"
#include "features/offers/controller/Offer.h"
#include "shell/ui/Window.h"

namespace mapwright {

class HintPopupService;
class IAnalyticsService;
class IntervalTickService;
class OfferController;
class OfferPurchaseService;

// Sells one of the pass's offers. The event applies what was bought; the window only closes.
class BattlePassOfferWindow : public Window {
public:
    struct Services {
        const ActiveBattlePassState& state;
        const BattlePassInfo& info;
        OfferController& offers;
        OfferPurchaseService& purchases;
        IAnalyticsService& analytics;
        HintPopupService& hints;
    };

    BattlePassOfferWindow(Node& view, const Services& given) : Window(view), services(given) {}

protected:
    // Shows the offer's profit and price, and sells it through "Buy" while the scope lives. If there is nothing to sell
    // any more, closes the window and returns nullptr.
    SharedOffer Sell(std::string_view offerId, std::string_view analyticsSource, Scope& scope);

    const Services services;

private:
    Flow<> Buy(std::string offerId);
};

// Sells a paid lane. Shows everything that it brings over the whole pass, and the part that can be claimed at once.
class BattlePassLineBuyWindow : public BattlePassOfferWindow {
public:
    BattlePassLineBuyWindow(Node& view, const Services& given, const RewardService& rewards)
        : BattlePassOfferWindow(view, given), rewards_(rewards) {}
    void SetData(Lane lane) { lane_ = lane; }
    static Lane Sample() { return Lane::Gold; }

private:
    void OnFocus() override;
    void ShowRewards(Node& list, int stageCount);

    const RewardService& rewards_;
    Lane lane_ = Lane::Silver;
};

class BattlePassBoostBuyWindow : public BattlePassOfferWindow {
public:
    BattlePassBoostBuyWindow(Node& view, const Services& given, IntervalTickService& ticks)
        : BattlePassOfferWindow(view, given), ticks_(ticks) {}

private:
    void OnShow() override;
    void FollowPass();
    void ShowHours();

    IntervalTickService& ticks_;
};

}  // namespace mapwright
