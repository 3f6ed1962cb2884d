#include "features/events/battle_pass/ui/BattlePassBuyWindows.h"

#include "features/events/battle_pass/BattlePassTexts.h"
#include "features/events/ui/BattlePassWindowRewardElement.h"
#include "features/offers/controller/OfferController.h"
#include "features/offers/controller/OfferPurchaseService.h"
#include "features/offers/ui/OfferPrice.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/core/session/IntervalTickService.h"
#include "services/wrapper/IAnalyticsService.h"
#include "shell/ui/SecondTaps.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

constexpr auto placement = Constants::Analytics::Events::BATTLE_PASS;

// Returns the time in whole hours, rounded, or an empty text for less than half an hour.
std::string HoursText(std::int64_t seconds) {
    const auto hours = (seconds + 1800) / 3600;
    return hours > 0 ? std::to_string(hours) : "";
}

}  // namespace

SharedOffer BattlePassOfferWindow::Sell(std::string_view offerId, std::string_view analyticsSource, Scope& scope) {
    const auto offer = services.state.Data().isFinished ? nullptr : services.offers.GetOrCreateOffer(offerId);
    if (!offer) {
        Close();
        return nullptr;
    }
    node.Find<Text>("Profit/Percent").Set(fmt::format("{}%", offer->info.profitPercent));
    node.Find<OfferPrice>("Buy").Show(offer->PriceData());
    services.analytics.TrackIapOffer(offer->info.productOfferId, analyticsSource, OfferOpenedBy::Player);
    StartOnClick(scope, {&node.Find<Button>("Buy")}, [this, id = offer->Id()] { return Buy(id); });
    scope.Start(IgnoreHastyTaps(node.Find("Buy")));
    return offer;
}

Flow<> BattlePassOfferWindow::Buy(std::string offerId) {
    auto& button = node.Find("Buy");
    if (!services.state.IsRunning()) co_return services.hints.Show(Refusal::NotAvailable, button);
    const auto purchase = co_await services.purchases.TryBuyOffer(offerId, std::string(placement));
    if (!purchase) co_return;
    if (purchase->isBought)
        Close();
    else
        services.hints.Show(purchase->hintKey, button);
}

// --- A lane

void BattlePassLineBuyWindow::OnFocus() {
    namespace Keys = Constants::Localization::BattlePass;
    if (!Sell(InfoOf(lane_).offerId, Row().id, focused)) return;
    auto& looks = services.info.repository;
    const bool isGold = lane_ == Lane::Gold;
    node.Find<Text>("Title").SetKey(isGold ? Keys::GOLD_LANE_HEADER : Keys::SILVER_LANE_HEADER);
    node.Find<Image>("Picture").Set(isGold ? looks.goldLaneIcon : looks.silverLaneIcon);
    node.Find<Image>("Ribbon").Set(isGold ? looks.goldLaneRibbonIcon : looks.silverLaneRibbonIcon);
    ShowRewards(node.Find("AllRewards"), services.info.config.Table().StageCount());
    ShowRewards(node.Find("ReceivedRewards"), services.state.Standing().completedStages);
}

void BattlePassLineBuyWindow::ShowRewards(Node& list, int stageCount) {
    auto& lane = InfoOf(lane_);
    std::vector<PassCell> cells;
    for (int stage = 0; stage < stageCount; ++stage)
        for (int index = 0; index < lane.columns; ++index) cells.push_back({stage, lane.firstColumn + index});
    ShowRewardSums(list.Find("Cell"), services.info.config.Table().RewardsOf(cells), rewards_);
    list.Get<ScrollView>().SetOffset({});
}

// --- The boost

void BattlePassBoostBuyWindow::OnShow() {
    auto& settings = services.info.Settings();
    const auto offer = Sell(settings.boostOfferId, placement, shown);
    if (!offer) return;
    node.Find<Text>("Title").SetKey(settings.boostNameKey);
    node.Find<Image>("Picture").Set(settings.boostMainIcon);
    ShowHours();
    if (services.state.IsBoostWorthBuying())  // testers also open it without a pass
        shown.Add(ticks_.ClockTicked.Connect([this] { FollowPass(); }));

    const auto sale = offer->PriceData().localizedSalePrice;
    node.Find("Sale").SetActive(!sale.empty());
    node.Find<Text>("Sale/Caption").Set(sale);

    auto& timer = node.Find<Countdown>("Timer");
    timer.node.SetActive(offer->clock && offer->clock->SecondsLeft() > 0);
    if (offer->clock) timer.SetEndTime(offer->clock->UnixTargetSeconds());
    shown.Add(timer.RanOut.Connect([&timer] { timer.node.SetActive(false); }));

    shown.Start(PlayAppearAnimation({&node.Find<Button>("Close")}));
}

// Closes the window once too little of the pass is left for a boost.
void BattlePassBoostBuyWindow::FollowPass() {
    if (!services.state.IsBoostWorthBuying()) return Close();
    ShowHours();
}

void BattlePassBoostBuyWindow::ShowHours() {
    auto& settings = services.info.Settings();
    const auto hours = HoursText(services.state.BoostDuration());
    node.Find<Text>("Ribbon/Label").SetKey(settings.boostHeaderDescriptionKey, {hours});
    node.Find<Text>("Description").SetKey(settings.boostDescriptionKey, {hours});
}

}  // namespace mapwright
