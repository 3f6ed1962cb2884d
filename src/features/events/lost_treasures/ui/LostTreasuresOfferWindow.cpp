#include "features/events/lost_treasures/ui/LostTreasuresOfferWindow.h"

#include "features/offers/catalogue/InGameInAppInfoProvider.h"
#include "features/offers/controller/OfferPurchaseService.h"
#include "features/offers/ui/OfferCard.h"
#include "features/rewards/ui/RarityHeader.h"
#include "services/wrapper/IAnalyticsService.h"
#include "shell/ui/AnimatedRays.h"
#include "shell/ui/SecondTaps.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

constexpr float titleSeconds = 0.16f, boxSeconds = 0.32f, descriptionSeconds = 0.2f, closeSeconds = 0.27f;
constexpr float priceSeconds = 0.27f, settleSeconds = 0.2f;
constexpr float pauseAfterDescription = 0.13f, pauseAfterReward = 0.26f, pauseBeforeSale = 0.15f;
constexpr Vec2 overshoot{0, 20}, sizeInButton{1.7f, 1.7f};

Tween Grow(Node& node, float seconds) {
    return Animate(node, node.place.scale, {1, 1}, seconds, {.ease = Ease::OutBack});
}

}  // namespace

LostTreasuresOfferWindow::LostTreasuresOfferWindow(Node& view, const Services& services)
    : Window(view), services_(services), price_(view.Find("Buy/Label").place), sale_(view.Find("Buy/Sale").place) {
    view.Find("SaleBack").SetIndex(0);
}

void LostTreasuresOfferWindow::OnShow() {
    StartOnClick(shown, {&node.Find<OfferCard>("Card").Buy()}, [this] { return Buy(); });
}

void LostTreasuresOfferWindow::OnFocus() {
    auto* offer = services_.offers.TryGetOffer(offerId_);
    if (!offer) return Close();
    services_.analytics.TrackIapOffer(offerId_, Row().id, OfferOpenedBy::Game);
    FillInformation(*offer);
    Hide();
    focused.Start(Appear());
}

void LostTreasuresOfferWindow::FillInformation(const LostTreasuresOfferInfo& offer) {
    OfferCardData card{.rewards = services_.offers.ShownReward(offer).AllRewards(),
                       .price = services_.products.GetOfferPriceData(offer.offerInfo),
                       .profitPercent = offer.offerInfo.profitPercent,
                       .hasInfo = false};
    if (auto* visual = services_.visuals.GetVisualData(offerId_); visual && visual->shopSettings) {
        card.look = &*visual->shopSettings;
        card.textColor = ColorSettings::GetRarityColorForLightTheme(visual->rarity);
        node.Find<Text>("Title").Set(card.look->LocalisedHeader());
        node.Find<Image>("Glow").style.tint = ColorSettings::GetRarityHeaderColor(visual->rarity);
        ColorHeader(node.Find("Header"), visual->rarity);
    }
    node.Find<OfferCard>("Card").Show(card);
}

// Prepares everything for `Appear`. The price and the sale sign wait below the screen, the sign as large as the button.
void LostTreasuresOfferWindow::Hide() {
    const float below = node.Size().y / 2;
    for (auto* name : {"Title", "Picture", "Rewards", "Profit", "Close"}) node.Find(name).place.scale = {};
    for (auto& reward : node.Find("Rewards").Children()) reward->place.scale = {};
    for (auto* name : {"Background", "SaleBack"}) node.Find(name).alpha = 0;
    node.Find("Stars").SetActive(false);
    node.Find("Glow").SetActive(false);
    node.Find("Close").interactable = false;

    auto &price = node.Find("Buy/Label").place, &sale = node.Find("Buy/Sale").place;
    price = price_;
    price.position.y -= below;
    sale = sale_;
    sale.rotation = 0;
    sale.scale = sizeInButton;
    sale.position = price.position;
}

Flow<> LostTreasuresOfferWindow::Appear() {
    Scope unpriced;  // until the player sees what it costs
    unpriced.Start(IgnoreHastyTaps(node.Find("Buy"), 10));
    co_await Grow(node.Find("Title"), titleSeconds);
    node.Find("Stars").SetActive(true);
    node.Find("Glow").SetActive(true);
    auto& background = node.Find("Background");
    Grow(node.Find("Picture"), boxSeconds);
    co_await Animate(background, background.alpha, 1, boxSeconds);

    co_await Grow(node.Find("Rewards"), descriptionSeconds);
    float pause = pauseAfterDescription;
    for (int index = 0; index < RowList::Of(node.Find("Reward")).Count(); ++index) {
        Grow(RowList::Of(node.Find("Reward")).At(index), descriptionSeconds);
        co_await Seconds(std::max(pause, descriptionSeconds));
        pause = pauseAfterReward;
    }
    Grow(node.Find("Profit"), descriptionSeconds);
    focused.Start(RaiseSale());
    co_await Seconds(pause + priceSeconds);

    // The sale sign makes room for the price.
    auto &price = node.Find("Buy/Label"), &sale = node.Find("Buy/Sale");
    node.Find("Close").interactable = true;
    Grow(node.Find("Close"), closeSeconds);
    Animate(sale, sale.place.rotation, sale_.rotation, priceSeconds);
    Animate(sale, sale.place.position, sale_.position, priceSeconds);
    Animate(sale, sale.place.scale, sale_.scale, priceSeconds);
    co_await Animate(price, price.place.position, price_.position + overshoot, priceSeconds, {.ease = Ease::OutCubic});
    co_await Animate(price, price.place.position, price_.position, settleSeconds);
}

Flow<> LostTreasuresOfferWindow::RaiseSale() {
    co_await Seconds(pauseBeforeSale);
    auto &sale = node.Find("Buy/Sale"), &back = node.Find("SaleBack");
    Animate(back, back.alpha, 1, priceSeconds, {.delay = priceSeconds / 2});
    co_await Animate(sale, sale.place.position, price_.position + overshoot, priceSeconds, {.ease = Ease::OutCubic});
}

Flow<> LostTreasuresOfferWindow::Buy() {
    const auto button = node.Find("Buy").StagePoint();
    const auto purchase = co_await services_.purchases.TryBuyOffer(offerId_, Row().id);
    if (!purchase) co_return;
    if (!purchase->isBought) co_return services_.hints.Show(purchase->hintKey, button);
    services_.rewards.ShowRewardScreen(purchase->granted, {.placement = Row().id, .flyResourceStartPosition = button});
    Close();
}

}  // namespace mapwright
