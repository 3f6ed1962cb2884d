#include "features/events/lost_treasures/ui/LostTreasuresShopPage.h"

#include "engine/device/Haptics.h"
#include "features/events/lost_treasures/LostTreasuresAnalyticsNames.h"
#include "features/events/lost_treasures/LostTreasuresTexts.h"
#include "features/events/lost_treasures/LtRuntimeVariables.h"
#include "features/offers/OffersTexts.h"
#include "features/offers/catalogue/InGameInAppInfoProvider.h"
#include "features/offers/controller/OfferPurchaseService.h"
#include "features/offers/ui/OfferCard.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/wrapper/IAnalyticsService.h"
#include "shell/ui/RewardedAds.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

namespace Texts = Constants::Localization;

constexpr std::string_view windowName = "LostTreasuresShopWindow";
constexpr float scrollSeconds = 0.5f;

}  // namespace

void LostTreasuresShopPage::OnActivated() {
    auto& offers = services_.offers;
    auto& scope = node.ActiveScope();
    if (auto* daily = offers.DailyOffer(); daily && offers.GetCurrentStage(*daily) > 0)
        services_.variables.isLostTreasuresShopMarkerSeen = true;
    for (auto& offer : offers.OffersInfo())
        services_.analytics.TrackIapOffer(offer.offerInfo.offerId, windowName, OfferOpenedBy::Player);
    UpdateView();
    node.Find<ScrollView>("Offers").ScrollTo(1, scrollSeconds);
    scope.Add(offers.OffersChanged.Connect([this] { UpdateView(); }));
    scope.Add(services_.ads.OnSignChanged([this] { UpdateView(); }));
}

void LostTreasuresShopPage::UpdateView() {
    FillList(node.Find("Offer"), services_.offers.OffersInfo(),
             [this](Node& cell, const LostTreasuresOfferInfo& offer) { ShowOffer(cell, offer); });
}

void LostTreasuresShopPage::ShowOffer(Node& cell, const LostTreasuresOfferInfo& offer) {
    auto& offers = services_.offers;
    auto& [info, stages] = offer;
    const auto* visual = services_.visuals.GetVisualData(info.offerId);
    cell.name = info.offerId;
    auto& card = cell.Get<OfferCard>();
    card.Show({.look = visual && visual->shopSettings ? &*visual->shopSettings : nullptr,
               .rewards = offers.ShownReward(offer).AllRewards(),
               .price = PriceOf(offer),
               .profitPercent = info.profitPercent,
               .hasInfo = false,
               .hasGlow = false});
    cell.Find<Text>("Limit").SetKey(Texts::LostTreasures::DAILY_PURCHASE_LIMIT,
                                    {std::to_string(std::ssize(stages) - offers.GetCurrentStage(offer))});

    auto& buy = card.Buy();
    if (offer.IsDailyOffer() && offers.ShownReward(offer).isReward) {
        buy.node.Get<Shape>().style.fill = Color::FromText("blue").value();
        buy.node.Get<Shape>().style.edge = Color::FromText("blue edge").value();
    }
    buy.node.interactable = offers.CanPurchaseOffer(offer);
    if (offers.IsDailyLimitReached(offer)) {
        auto& label = buy.node.Find("Label");
        if (offer.IsDailyOffer()) label.Get<Text>().SetKey(Texts::Shop::COMMON_CHEST_TIMER);
        label.Get<Countdown>().SetEndTime(offers.ResetTime());
    }
    cell.LifeScope().Add(buy.Clicked.Connect(
        [this, id = info.offerId, &buy] { node.ActiveScope().Start(Buy(id, buy.node.StagePoint())); }));
}

OfferPriceData LostTreasuresShopPage::PriceOf(const LostTreasuresOfferInfo& offer) const {
    if (!offer.IsDailyOffer()) {
        const auto price = services_.products.GetOfferPriceData(offer.offerInfo);
        return {price.localizedPrice, {}, price.price};  // without the sale sign
    }
    const auto free = Localized(Texts::Global::FREE_KEY);
    return {
        services_.offers.ShownReward(offer).isReward ? fmt::format("{} {}", free, services_.ads.Sign()) : free, {}, {}};
}

Flow<> LostTreasuresShopPage::Buy(std::string offerId, Vec2 button) {
    const std::string placement(Constants::AdsPlacements::LT_SHOP_REWARDED);
    const auto purchase = co_await services_.purchases.TryBuyOffer(offerId, placement);
    if (!purchase) co_return;
    if (!purchase->isBought) co_return services_.hints.Show(purchase->hintKey, button);
    services_.variables.isLostTreasuresShopMarkerSeen = true;
    services_.haptics.Play(HapticPreset::SoftImpact);
    services_.rewards.ShowRewardScreen(purchase->granted, {.placement = placement, .flyResourceStartPosition = button});
}

}  // namespace mapwright
