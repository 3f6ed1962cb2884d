#include "features/hub/ui/HubMarketWindow.h"

#include "features/hub/HubTexts.h"
#include "features/offers/ui/ShopPackCellElement.h"
#include "features/rewards/RewardService.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/query/Query.h"
#include "shell/ui/SecondTaps.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

namespace Keys = Constants::Localization::Hub;

HubMarketWindow::HubMarketWindow(Node& view, const Services& services, HubMarket& market, RewardService& rewards,
                                 HintPopupService& hints)
    : HubBuildingWindow(view, services, services.buildings.market, {.headerKey = Keys::MARKET_HEADER}),
      market_(market),
      rewards_(rewards),
      hints_(hints) {}

void HubMarketWindow::SetData(const Data& data) {
    neededToExpandUpgradePanel = data.neededToExpandUpgradePanel;
    scrollToResource_ = data.scrollToResource;
}

void HubMarketWindow::OnShow() {
    market_.BeginDay();
    shown.Add(market_.DayBegan.Connect([this] {
        UpdateVisual();
        shown.Start(IgnoreHastyTaps(node.Find("Offers")));  // other offers are under the finger now
    }));
}

void HubMarketWindow::OnFocus() {
    HubBuildingWindow::OnFocus();
    ScrollTo(std::exchange(scrollToResource_, {}));
}

void HubMarketWindow::UpdateVisual() {
    node.Find<Countdown>("Timer").SetEndTime(market_.DayEnd());
    UpdateInfo();
    UpdateOffers();
    HubBuildingWindow::UpdateVisual();
}

// Shows how many of today's offers are open at this level of the market, and at the next one.
void HubMarketWindow::UpdateInfo() {
    const int level = services.buildings.ShownLevel(building);
    auto offersAt = [&](int marketLevel) {
        auto isOpen = [=](auto& offer) { return offer.marketLevel <= marketLevel; };
        return std::to_string(std::ranges::count_if(market_.Offers(), isOpen));
    };
    node.Find<Text>("Bonus/Now").SetKey(Keys::MARKET_INFO_BONUS, {offersAt(level)});
    node.Find<Text>("Bonus/Then").SetKey(Keys::MARKET_INFO_BONUS, {offersAt(level + 1)});
    node.Find("Bonus").SetActive(!building.IsMaxLevel());
}

void HubMarketWindow::UpdateOffers() {
    auto isOfUse = [this](auto& offer) { return !market_.IsOfferMaxLevel(offer.guid); };
    offers_ = From(market_.Offers()).Where(isOfUse).ToVector();
    std::ranges::stable_sort(offers_, {}, &HubMarkerOffer::marketLevel);
    FillList(node.Find("Offer"), offers_, [this](Node& cell, const HubMarkerOffer& offer) { ShowOffer(cell, offer); });
}

void HubMarketWindow::ShowOffer(Node& cell, const HubMarkerOffer& offer) {
    cell.Find<Text>("Name").SetKey(rewards_.GetRewardNameKey(offer.guid));
    cell.Find<ShopPackCellElement>("Goods").SetData({offer.guid, offer.amount});
    const int sale = offer.NormalizedSalePercent();
    cell.Find("Sale").SetActive(sale > 0);
    cell.Find<Text>("Sale").Set(fmt::format("-{}%", sale));
    cell.Find<Shape>("Sale").style.fill = Color::FromText(sale < 20 ? "good" : sale < 30 ? "orange" : "red").value();
    cell.Find<Text>("Limit").SetKey(
        Keys::LIMIT, {std::to_string(market_.PurchasesLeft(offer)), std::to_string(offer.dailyPurchaseLimit)});
    const auto price = offer.PriceWithSale();
    cell.Find<Text>("Price").Set(price.amount == 0 ? Localized(Constants::Localization::Global::FREE_KEY)
                                                   : fmt::format("{} {}", ToKFormat(price.amount),
                                                                 Constants::Icons::GetIconForResource(price.currency)));
    cell.Find<Shape>("PriceTag").muted = market_.Check(offer) == Refusal::NotEnoughCurrency;

    SetLocked(cell.Find("Blocked"), offer);
    cell.LifeScope().Add(cell.Get<Button>().Clicked.Connect([this, &cell, offer] { OnShopItemClicked(cell, offer); }));
}

// Covers a locked offer. The cover fades in or out when the lock changes.
void HubMarketWindow::SetLocked(Node& cover, const HubMarkerOffer& offer) {
    const auto refusal = market_.Check(offer);
    const bool isLocked = refusal.IsRefused() && refusal != Refusal::NotEnoughCurrency;
    const bool hasChanged = isLocked ? locked_.insert(offer.id).second : locked_.erase(offer.id) > 0;
    cover.SetActive(isLocked || hasChanged);
    if (isLocked) cover.Find<Text>("Reason").SetKey(refusal.reason, refusal.values);
    if (hasChanged) Animate(cover, cover.alpha, isLocked ? 0 : 1, isLocked ? 1 : 0, 0.3f);
}

void HubMarketWindow::OnShopItemClicked(Node& cell, const HubMarkerOffer& offer) {
    const auto refusal = market_.TryBuy(offer, cell.Find("Goods").StagePoint());
    if (refusal == Keys::SHOP_LOCKED) return FooterInfoPanel().ShowPanel();
    if (refusal == Refusal::NotEnoughCurrency) hints_.Show(refusal.reason, cell);
    if (refusal.IsDone()) UpdateVisual();
}

void HubMarketWindow::ScrollTo(ResourceId goods) {
    const auto offer = std::ranges::find(offers_, goods, &HubMarkerOffer::guid);
    const bool isOffered = !goods.Empty() && offer != offers_.end();
    auto* cell = isOffered ? &RowList::Of(node.Find("Offer")).At(static_cast<int>(offer - offers_.begin())) : nullptr;
    focused.Start(LeadTo(cell, goods));
}

// Scrolls to the goods. Hammers are expensive, so a hint says how the player can also earn them.
Flow<> HubMarketWindow::LeadTo(Handle<Node> cell, ResourceId goods) {
    constexpr float secondsToRest = 0.4f;
    co_await ScrollToRow(node.Find<ScrollView>("Offers"), cell, node.Find("ScrollTarget"));
    co_await Seconds(secondsToRest);  // at its ends the list springs back
    if (!cell || goods != Constants::UserResource::Hub::HAMMER) co_return;
    hints_.Show(Keys::WHERE_HAMMERS_COME_FROM, *cell, HintTone::Info, HintPopupService::secondsForSentence);
}

}  // namespace mapwright
