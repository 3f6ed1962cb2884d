#include "features/capture/ui/CtPremiumWindow.h"

#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/CaptureTexts.h"
#include "features/capture/analytics/CtAnalyticsService.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/events/ui/BattlePassWindowRewardElement.h"
#include "features/offers/controller/OfferController.h"
#include "features/offers/controller/OfferPurchaseService.h"
#include "features/offers/ui/OfferPrice.h"
#include "shell/ui/SecondTaps.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

namespace Texts = Constants::Localization::CaptureTerritories;

void CtPremiumWindow::SetData(Data data) {
    isLastChance_ = data.isLastChance;
    placement_ = CtConstants::AnalyticsPlacements::EventPlacement(data.placement);
}

// Purchases continue while another window covers this one.
void CtPremiumWindow::OnShow() {
    const std::pair<std::string_view, std::string_view> lanes[] = {
        {"Premium", CtBattlePassEvent::PREMIUM_OFFER_PRODUCT_ID},
        {"PremiumPlus", CtBattlePassEvent::PREMIUM_PLUS_OFFER_PRODUCT_ID}};
    for (auto [lane, offerId] : lanes) {
        StartOnClick(shown, {&node.Find(lane).Find<Button>("Buy")},
                     [this, offerId](Button& button) { return Buy(offerId, button); });
        if (isLastChance_) shown.Start(IgnoreHastyTaps(node.Find(lane), 1));  // it comes unasked
    }
    StartOnClick(shown, {&node.Find<Button>("TapToMiss")}, [this] { return ConfirmLoss(); });
    // Once the next run has begun, premium would no longer bring the missed rewards.
    shown.Add(services_.battlePass.ProgressChange.Connect([this, run = services_.battlePass.StartTime] {
        if (!isLastChance_ || services_.battlePass.StartTime == run) return;
        services_.navigator.TryClose<CtPremiumLastChanceConfirmWindow>();
        Close();
    }));
}

void CtPremiumWindow::OnFocus() {
    node.Find<Text>("Description").SetKey(isLastChance_ ? Texts::LAST_CHANCE : Texts::PREMIUM_DESCRIPTION);
    node.Find("TapToMiss").SetActive(isLastChance_);
    node.Find("Missed").SetActive(isLastChance_);
    if (isLastChance_)
        ShowRewardSums(node.Find("Missed/Cell"), services_.battlePass.PremiumRewardsLeft(), services_.rewards);
    node.Find("Timer").SetActive(!isLastChance_);
    node.Find<Countdown>("Timer").SetEndTime(services_.battlePass.EndTime);
    services_.eventAnalytics.TrackScreenOpen(Row().id);
    FillInformation();
}

void CtPremiumWindow::FillInformation() {
    const int plusStages = services_.battlePass.PremiumPlusStages();
    ShowLane(node.Find("Premium"), CtBattlePassEvent::PREMIUM_OFFER_PRODUCT_ID);
    node.Find("PremiumPlus").SetActive(plusStages > 0);
    if (plusStages < 1) return;
    ShowLane(node.Find("PremiumPlus"), CtBattlePassEvent::PREMIUM_PLUS_OFFER_PRODUCT_ID);
    node.Find<Text>("PremiumPlus/Rule").SetKey(Texts::PREMIUM_PLUS_DESCRIPTION, {std::to_string(plusStages)});
}

void CtPremiumWindow::ShowLane(Node& lane, std::string_view offerId) {
    const auto offer = services_.offers.GetOrCreateOffer(offerId);
    lane.Find<Text>("Percent").Set(offer ? fmt::format("{}%", offer->info.profitPercent) : "%");
    lane.Find<OfferPrice>("Buy").Show(offer ? offer->PriceData() : OfferPriceData());
    services_.analytics.TrackIapOffer(offerId, placement_, OfferOpenedBy::Player);
}

Flow<> CtPremiumWindow::Buy(KeptText offerId, Button& button) {
    const auto purchase = co_await services_.purchases.TryBuyOffer(std::string(offerId), placement_);
    if (!purchase) co_return;
    if (purchase->isBought)
        Close();
    else
        services_.hints.Show(purchase->hintKey, button.node);
}

void CtPremiumWindow::OnCloseClick() {
    if (isLastChance_)
        shown.Start(ConfirmLoss());
    else
        Close();
}

Flow<> CtPremiumWindow::ConfirmLoss() {
    if (services_.navigator.IsControllerActiveInHistory<CtPremiumLastChanceConfirmWindow>()) co_return;
    if (co_await services_.navigator.Show<CtPremiumLastChanceConfirmWindow>()) Close();
}

void CtPremiumLastChanceConfirmWindow::OnFocus() {
    focused.Add(node.Find<Button>("Stay").Clicked.Connect([this] { Close(); }));
    focused.Add(node.Find<Button>("Leave").Clicked.Connect([this] {
        result = true;
        Close();
    }));
}

}  // namespace mapwright
