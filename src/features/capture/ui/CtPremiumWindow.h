#pragma once
#include "shell/ui/Window.h"

namespace mapwright {

class Button;
class CtAnalyticsService;
class CtBattlePassEvent;
class HintPopupService;
class IAnalyticsService;
class Navigator;
class OfferController;
class OfferPurchaseService;
class RewardService;

// Sells the premium lane of the event's pass, alone or with some extra stages. The pass applies the purchase. After a
// run, this is the last chance to buy it, so leaving has to be confirmed.
class CtPremiumWindow : public Window {
public:
    struct Services {
        CtBattlePassEvent& battlePass;
        CtAnalyticsService& eventAnalytics;
        IAnalyticsService& analytics;
        OfferController& offers;
        OfferPurchaseService& purchases;
        const RewardService& rewards;
        HintPopupService& hints;
        Navigator& navigator;
    };
    struct Data {
        bool isLastChance = false;
        std::string_view placement;  // where it was opened from
    };

    CtPremiumWindow(Node& view, const Services& services) : Window(view), services_(services) {}
    void SetData(Data data);
    static Data Sample() { return {}; }

private:
    void OnShow() override;
    void OnFocus() override;
    void OnCloseClick() override;
    void FillInformation();
    void ShowLane(Node& lane, std::string_view offerId);
    Flow<> Buy(KeptText offerId, Button& button);
    Flow<> ConfirmLoss();

    const Services services_;
    bool isLastChance_ = false;
    std::string placement_;
};

// Asks whether the player really wants to leave the premium rewards behind.
class CtPremiumLastChanceConfirmWindow : public Window {
public:
    using Window::Window;
    bool result = false;

private:
    void OnFocus() override;
    bool BackHandler() override { return true; }  // the same as "Stay"
};

}  // namespace mapwright
