#include "features/offers/shop/ui/ShopWindow.h"

#include "engine/device/Haptics.h"
#include "features/offers/OffersAnalyticsNames.h"
#include "features/offers/controller/OfferPurchaseService.h"
#include "features/offers/ui/OfferInfoWindow.h"
#include "features/rewards/ShopChestInfoProvider.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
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

constexpr float secondsBeforeScroll = 0.1f, secondsToTop = 0.5f;

ShopPosition PositionOf(const ShopScrollData& record) {
    using enum ShopPosition;
    constexpr std::array byGroup{Top, SkipTicket, Coin, Chest, Crystal, Clocks};
    return record.group ? byGroup.at(static_cast<std::size_t>(*record.group)) : Top;
}

}  // namespace

ScrollView& ShopWindow::Scroller() { return node.Find<ScrollView>("Scroller"); }

void ShopWindow::OnCreate() {
    node.LifeScope().Add(
        cells_.BuyClicked.Connect([this](const ShopOnClickInfo& click) { shown.Start(ProcessOfferPurchase(click)); }));
    node.LifeScope().Add(cells_.InfoClicked.Connect([this](const SharedOffer& offer) {
        shown.Start(services.navigator.Show<OfferInfoWindow>(OfferInfoViewData{offer}));
    }));
}

void ShopWindow::OnShow() {
    shown.Add(services.signals.Get<NotEnoughCurrencyChestBuySignal>().Connect(
        [this] { ScrollToPosition(ShopPosition::Crystal); }));
    shown.Add(services.signals.Get<StartOfferSignal>().Connect([this] { redraw.Mark(); }));
    shown.Add(services.signals.Get<StopOfferSignal>().Connect([this] { redraw.Mark(); }));
    shown.Add(services.signals.Get<OfferPurchaseSuccessSignal>().Connect([this] { redraw.Mark(); }));
    ReportOpening();
    shown.Start(ScrollAfterOpening());
}

void ShopWindow::ReportChests() {
    auto* tickets = services.page.SkipTickets();
    if (services.chests.IsFreeChestForAdsAvailable() && tickets && !tickets->HasAtLeastOneTicket())
        services.analytics.TrackRewardedOffer(Constants::AdsPlacements::CHEST_OPEN_REWARDED);
}

void ShopWindow::ReportOpening() {
    ReportChests();
    services.events.TrackEvent(Constants::Analytics::Offers::SHOP, 1, 0, openParameter_.placement, "");
    for (auto& productId : rows_.productOfferIds) ReportSeen(productId);
}

void ShopWindow::ReportSeen(std::string_view productId) {
    services.analytics.TrackIapOffer(productId, Row().id, OfferOpenedBy::Player);
}

// Packs come and go at the top. If the player is looking at something below them, it stays in view; and since another
// button may now be under the finger, taps are ignored for a moment.
void ShopWindow::Redraw() {
    auto& scroller = Scroller();
    const bool isPastPacks = IsScrolledPastPacks();
    const auto offset = scroller.Offset(), lastOffset = scroller.LastOffset();

    rows_ = services.page.Rows();
    FillList(node.Find("Cell"), rows_.scrollData, [this](Node& cell, auto& record) { cells_.Build(cell, record); });
    node.LayOut();

    const float last = scroller.LastOffset().y;
    scroller.SetOffset({offset.x, std::clamp(offset.y + (isPastPacks ? last - lastOffset.y : 0), 0.f, last)});
    calming_ = Scope();
    calming_.Start(IgnoreHastyTaps(scroller.Content()));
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
    }(services.input, Scroller()));
    if (position)
        co_await Scroller().ScrollToSpeedBased([this, position] { return MiddleOf(*position); }, scrollSpeed);
    else
        co_await Scroller().ScrollTo(1, secondsToTop);
}

// The middle of the position's cells, in the content's space, but not so high that the page would scroll past its top.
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
    if (!co_await Prepare(click)) co_return;
    const auto purchase = co_await services.purchases.TryBuyOffer(info.offerId, Placement());
    if (!purchase) co_return;
    if (!purchase->isBought) {
        services.haptics.Play(HapticPreset::SoftImpact);
        services.hints.Show(purchase->hintKey, click.hintPosition);
        co_return;
    }
    const auto products = services.page.Rows().productOfferIds;
    if (info.offerBuyType == OfferBuyType::InStore && std::ranges::count(products, info.productOfferId) > 0)
        ReportSeen(info.productOfferId);
    if (info.offerType != OfferType::SingleResource) co_return;
    services.haptics.Play(HapticPreset::Success);
    for (auto& [visual, reward] : click.offer->Rewards())
        if (reward.isResource) services.flights.FlyFrom(click.flyResourcesOrigin, reward.rewardGuid);
}

}  // namespace mapwright
