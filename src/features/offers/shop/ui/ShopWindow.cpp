#include "features/offers/shop/ui/ShopWindow.h"

#include "engine/device/Haptics.h"
#include "features/offers/OffersAnalyticsNames.h"
#include "features/offers/controller/OfferPurchaseService.h"
#include "features/offers/ui/OfferInfoWindow.h"
#include "features/rewards/RewardsAnalyticsNames.h"
#include "features/rewards/chests/ShopChestInfoProvider.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/IAnalyticsService.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/OfferSignals.h"
#include "world/economy/SkipTicketFeature.h"

namespace mapwright {
namespace {

constexpr float secondsBeforeScroll = 0.1f, secondsToTop = 0.5f, scrollSpeed = 4000;

ShopPosition PositionOf(const ShopScrollData& record) {
    using enum ShopPosition;
    constexpr std::array byGroup{Top, SkipTicket, Coin, Chest, Crystal, Clocks};
    return record.group ? byGroup.at(static_cast<std::size_t>(*record.group)) : Top;
}

}  // namespace

ShopWindow::ShopWindow(Node& view, const ShopPage& page, OfferPurchaseService& purchases,
                       const ShopChestInfoProvider& chests, Navigator& navigator, FlyResourceController& flights,
                       HintPopupService& hints, Haptics& haptics, Input& input, IAnalyticsService& analytics,
                       AnalyticsManager& events, Signals& signals)
    : Window(view),
      page_(page),
      purchases_(purchases),
      chests_(chests),
      navigator_(navigator),
      flights_(flights),
      hints_(hints),
      haptics_(haptics),
      input_(input),
      analytics_(analytics),
      events_(events),
      signals_(signals) {}

ScrollView& ShopWindow::Scroller() { return node.Find<ScrollView>("Scroller"); }

void ShopWindow::OnCreate() {
    node.LifeScope().Add(
        cells_.BuyClicked.Connect([this](const ShopOnClickInfo& click) { shown.Start(ProcessOfferPurchase(click)); }));
    node.LifeScope().Add(cells_.InfoClicked.Connect(
        [this](const SharedOffer& offer) { shown.Start(navigator_.Show<OfferInfoWindow>(OfferInfoViewData{offer})); }));
}

void ShopWindow::OnShow() {
    shown.Add(
        signals_.Get<NotEnoughCurrencyChestBuySignal>().Connect([this] { ScrollToPosition(ShopPosition::Crystal); }));
    shown.Add(signals_.Get<StartOfferSignal>().Connect([this] { redraw_.Mark(); }));
    shown.Add(signals_.Get<StopOfferSignal>().Connect([this] { redraw_.Mark(); }));
    shown.Add(signals_.Get<OfferPurchaseSuccessSignal>().Connect([this] { redraw_.Mark(); }));
    ReportOpening();
    shown.Start(ScrollAfterOpening());
}

void ShopWindow::OnFocus() { Redraw(); }

void ShopWindow::ReportOpening() {
    auto* tickets = page_.SkipTickets();
    if (chests_.IsFreeChestForAdsAvailable() && tickets && !tickets->HasAtLeastOneTicket())
        analytics_.TrackRewardedOffer(Constants::AdsPlacements::CHEST_OPEN_REWARDED);
    events_.TrackEvent(Constants::Analytics::Offers::SHOP, 1, 0, openParameter_.placement, "");
    for (auto& productId : rows_.productOfferIds) ReportSeen(productId);
}

void ShopWindow::ReportSeen(std::string_view productId) {
    analytics_.TrackIapOffer(productId, Row().id, OfferOpenedBy::Player);
}

// Packs come and go at the top. Whoever looks at something below them keeps that in sight; and since another button
// may lie under his finger now, no tap counts for a moment.
void ShopWindow::Redraw() {
    auto& scroller = Scroller();
    const bool isPastPacks = IsScrolledPastPacks();
    const auto offset = scroller.Offset(), lastOffset = scroller.LastOffset();

    rows_ = page_.Rows();
    FillList(node.Find("Cell"), rows_.scrollData, [this](Node& cell, auto& record) { cells_.Build(cell, record); });
    node.LayOut();

    const float last = scroller.LastOffset().y;
    scroller.SetOffset({offset.x, std::clamp(offset.y + (isPastPacks ? last - lastOffset.y : 0), 0.f, last)});
    calming_ = Scope();
    calming_.Start(LetHastyTapsPass(scroller.Content()));
}

bool ShopWindow::IsScrolledPastPacks() {
    const auto firstGroup =
        std::ranges::find_if(rows_.scrollData, [](auto& record) { return record.group.has_value(); });
    if (firstGroup == rows_.scrollData.end() || Scroller().Offset().y <= 0) return false;
    const auto& cell = RowList::Of(node.Find("Cell")).At(static_cast<int>(firstGroup - rows_.scrollData.begin()));
    return cell.StagePoint().y > Scroller().node.StagePoint().y;
}

Flow<> ShopWindow::ScrollAfterOpening() {
    co_await Seconds(secondsBeforeScroll);
    ScrollToPosition(openParameter_.position);
}

void ShopWindow::ScrollToPosition(std::optional<ShopPosition> position) {
    scrolling_ = Scope();
    scrolling_.EndWith(shown);
    scrolling_.Start(Scroll(position));
}

Flow<> ShopWindow::Scroll(std::optional<ShopPosition> position) {
    Scope untilTap;
    untilTap.Start([](Input& input, ScrollView& scroller) -> Flow<> {
        co_await AwaitScreenTap(input);
        scroller.Stop();
    }(input_, Scroller()));
    if (position)
        co_await Scroller().ScrollToSpeedBased([this, position] { return MiddleOf(*position); }, scrollSpeed);
    else
        co_await Scroller().ScrollTo(1, secondsToTop);
}

// In the content's space, and never so high that the page would have to leave its top.
Vec2 ShopWindow::MiddleOf(ShopPosition position) {
    auto& content = Scroller().Content();
    auto& cells = RowList::Of(node.Find("Cell"));
    float sum = 0, count = 0;
    for (int index = 0; index < cells.Count(); ++index) {
        if (PositionOf(rows_.scrollData[index]) != position) continue;
        sum += cells.At(index).PointIn(content).y;
        ++count;
    }
    return {0, std::min(sum / std::max(count, 1.f), -Scroller().node.Size().y / 2)};
}

Flow<> ShopWindow::ProcessOfferPurchase(ShopOnClickInfo click) {
    const auto& info = click.offer->info;
    const auto purchase = co_await purchases_.TryBuyOffer(info.offerId, Row().id);
    if (!purchase) co_return;
    if (!purchase->isBought) {
        haptics_.Play(HapticPreset::SoftImpact);
        if (click.hintPosition) hints_.Show(purchase->hintKey, *click.hintPosition);
        co_return;
    }
    const auto products = page_.Rows().productOfferIds;
    if (info.offerBuyType == OfferBuyType::InStore && std::ranges::count(products, info.productOfferId) > 0)
        ReportSeen(info.productOfferId);
    if (info.offerType != OfferType::SingleResource) co_return;
    haptics_.Play(HapticPreset::Success);
    for (auto& [visual, reward] : click.offer->Rewards())
        if (reward.isResource) flights_.FlyFrom(click.flyResourcesOrigin, reward.rewardGuid);
}

}  // namespace mapwright
