#include "features/offers/ui/NoAdsWindow.h"

#include "engine/base/Log.h"
#include "features/offers/OffersAnalyticsNames.h"
#include "features/offers/controller/OfferPurchaseService.h"
#include "features/offers/ui/OfferPrice.h"
#include "features/rewards/ui/MainRewardWindow.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/wrapper/IAnalyticsService.h"
#include "shell/ui/AnimatedRays.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/SkipTicketFeature.h"

namespace mapwright {
namespace {

constexpr float timeToShowBackground = 0.23f, timeToBoxAnimation = 0.48f, timeToTextAnimation = 0.43f;
constexpr float timeToDescription = 0.43f, timeToCancel = 0.4f, timeShowSalePrice = 0.4f;
constexpr float timeDelayText = 0.3f, timeDelayCancel = 2, timeDelayButtonPrice = 0.5f;
constexpr float timeDelayTimeToDescription = 0.4f, timeDelayDescriptionBackground = 0.2f;
constexpr Vec2 pricesBounceOffset{0, 20}, whole{1, 1};

// The next part starts to appear when the previous one is halfway there.
StepWait Overlap(float seconds) { return Seconds(seconds / 2); }

Tween PopUp(Node& part, float seconds) {
    return Animate(part, part.place.scale, whole, seconds, {.ease = Ease::OutBack});
}
Tween FadeIn(Node& part, float seconds, float delay = 0) {
    return Animate(part, part.alpha, 1, seconds, {.delay = delay});
}
Tween Move(Node& part, Vec2 to, float seconds, Easing ease = {}) {
    return Animate(part, part.place.position, to, seconds, {.ease = ease});
}

}  // namespace

NoAdsWindow::NoAdsWindow(Node& view, const Services& services)
    : Window(view),
      services_(services),
      bonus_(view.Find("BonusHeader")),
      sale_(view.Find("Sale")),
      price_(view.Find("Buy")),
      bonusPlace_(bonus_.place),
      salePlace_(sale_.place),
      pricePlace_(price_.place),
      lines_{&view.Find("Line1"), &view.Find("Line2"), &view.Find("Line3")} {
    if (auto* info = services.catalogue.GetFirstOrDefaultOfferByType(OfferType::NoAds))
        offer_ = services.offers.GetOrCreateOffer(info->offerId);
}

void NoAdsWindow::OnCreate() {
    if (!offer_) return;
    const auto price = offer_->PriceData();
    price_.Get<OfferPrice>().Show(price);
    sale_.Find<Text>("Label").Set(price.localizedSalePrice);
    for (auto* part : {&sale_, &node.Find("SaleBack")}) part->SetActive(!price.localizedSalePrice.empty());
    ShowRewards();
}

void NoAdsWindow::OnShow() {
    if (!offer_) return Close();
    InitStartParameters();
    shown.Start(ShowAnimations());
    shown.Start(UpdateTextSize());
    StartOnClick(shown, {&price_.Get<Button>()}, [this] { return Buy(); });
    services_.analytics.TrackIapOffer(Constants::Analytics::Offers::NO_ADS_OFFER_ID, Row().id, OfferOpenedBy::Player);
}

void NoAdsWindow::ShowRewards() {
    auto& elements = offer_->Rewards();
    if (elements.size() != lines_.size()) return Log::Error("NoAdsWindow", "Offer json not valid, NO_ADS check");
    for (std::size_t i = 0; i < lines_.size(); ++i) {
        auto& [visual, reward] = elements[i];
        const bool isNoAds = Constants::UserResource::IsNoAds(reward.rewardGuid);
        lines_[i]->Find<Image>("Icon").Set(visual.awardBackSprite);
        lines_[i]
            ->Find<Text>("Description")
            .Set(isNoAds ? visual.ItemName() : fmt::format("{} +{}", visual.ItemName(), reward.awardCount));
        if (!isNoAds) node.Find<Image>("RightItem").Set(visual.awardBackSprite);
    }
    const bool hasTickets = services_.features.IsFeatureActive<SkipTicketFeature>();
    node.Find("LeftTicket").SetActive(hasTickets);
    node.Find("LeftStar").SetActive(!hasTickets);
}

// If the text of one line had to shrink, gives the others the same size.
Flow<> NoAdsWindow::UpdateTextSize() {
    co_await NextFrame();
    float smallest = std::numeric_limits<float>::max();
    for (auto* line : lines_) {
        auto& text = line->Find<Text>("Description");
        text.ContentSize(Axis::Vertical);  // measuring fits it, although it isn't drawn yet
        smallest = std::min(smallest, text.DrawnSize());
    }
    for (auto* line : lines_) line->Find<Text>("Description").style.size = smallest;
}

Flow<> NoAdsWindow::Buy() {
    const std::string placement(Constants::Analytics::WindowsName::MAIN_WINDOW);
    const auto purchase = co_await services_.purchases.TryBuyOffer(offer_->Id(), placement);
    if (!purchase) co_return;
    if (!purchase->isBought) co_return services_.hints.Show(purchase->hintKey, price_);
    co_await services_.navigator.AwaitWindowClose<MainRewardWindow>();
    Close();
}

void NoAdsWindow::InitStartParameters() {
    const auto screen = node.GetStage().Size();
    for (auto* name : {"Backdrop", "Titles", "Plate", "SaleBack"}) node.Find(name).alpha = 0;
    for (auto* name : {"Box", "Rays", "Close"}) node.Find(name).place.scale = {};
    for (auto* line : lines_) line->place.scale = {};
    node.Find("Stars").SetActive(false);
    bonus_.place.position = bonusPlace_.position - Vec2{screen.x, 0};
    price_.place.position = pricePlace_.position - Vec2{0, screen.y / 2};
    sale_.place.position = price_.place.position;
    sale_.place.size = pricePlace_.size;
    sale_.place.rotation = 0;
}

Flow<> NoAdsWindow::ShowAnimations() {
    co_await ShowTitle();
    co_await ShowBox();
    co_await ShowDescription();
    co_await ShowPrice();
    co_await ShowCancel();
}

Flow<> NoAdsWindow::ShowTitle() {
    FadeIn(node.Find("Backdrop"), timeToShowBackground);
    FadeIn(node.Find("Titles"), timeToShowBackground);
    co_await Overlap(timeDelayText);
}

Flow<> NoAdsWindow::ShowBox() {
    node.Find("Stars").SetActive(true);
    co_await node.Find<AnimatedRays>("Rays").AnimateRays();
    PopUp(node.Find("Box"), timeToBoxAnimation);
    co_await Overlap(timeToBoxAnimation);
}

Flow<> NoAdsWindow::ShowDescription() {
    Move(bonus_, bonusPlace_.position, timeToTextAnimation, Ease::OutBack);
    co_await Overlap(timeToTextAnimation);
    FadeIn(node.Find("Plate"), timeToDescription);
    co_await Overlap(timeDelayDescriptionBackground);
    for (auto* line : lines_) {
        PopUp(*line, timeToDescription);
        co_await Overlap(timeDelayTimeToDescription);
    }
}

// The sale sign first takes the button's place, and is then pushed aside.
Flow<> NoAdsWindow::ShowPrice() {
    const TweenSettings eased{.ease = Ease::OutCubic};
    const auto place = pricePlace_.position;
    Move(sale_, place + pricesBounceOffset, timeShowSalePrice, eased.ease);
    FadeIn(node.Find("SaleBack"), timeShowSalePrice, timeShowSalePrice / 2);
    co_await Overlap(timeShowSalePrice);
    co_await Move(sale_, place, timeShowSalePrice / 2);
    co_await Overlap(timeDelayButtonPrice);

    Move(sale_, salePlace_.position, timeShowSalePrice, eased.ease);
    Animate(sale_, sale_.place.rotation, salePlace_.rotation, timeShowSalePrice, eased);
    Animate(sale_, sale_.place.size, salePlace_.size, timeShowSalePrice, eased);
    Move(price_, place + pricesBounceOffset, timeShowSalePrice, eased.ease);
    co_await Overlap(timeShowSalePrice);
    Move(price_, place, timeShowSalePrice / 2);
}

Flow<> NoAdsWindow::ShowCancel() {
    co_await Overlap(timeDelayCancel);
    PopUp(node.Find("Close"), timeToCancel);
}

}  // namespace mapwright
