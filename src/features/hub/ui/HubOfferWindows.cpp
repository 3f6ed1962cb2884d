#include "features/hub/ui/HubOfferWindows.h"

#include "features/hub/HubAnalyticsNames.h"
#include "features/hub/HubTexts.h"
#include "features/hub/advisors/HubAdvisorFeature.h"
#include "features/hub/advisors/HubMinistryService.h"
#include "features/hub/ui/HubOfferController.h"
#include "features/offers/catalogue/InGameInAppInfoProvider.h"
#include "features/offers/controller/OfferPurchaseService.h"
#include "features/offers/controller/OfferServices.h"
#include "features/offers/ui/OfferCard.h"
#include "features/rewards/ui/RarityHeader.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/core/catalogues/ColorSettings.h"
#include "services/core/resources/RarityText.h"
#include "services/wrapper/IAnalyticsService.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/OfferSignals.h"

namespace mapwright {
namespace {

constexpr auto mainButton = Constants::Analytics::Income::MAIN_BUTTON;

}  // namespace

std::string OfferPictureOf(Rarity rarity, std::string_view part) {
    const auto color = rarity == Rarity::Legendary ? "gold"
                       : rarity == Rarity::Epic    ? "purple"
                       : rarity == Rarity::Rare    ? "blue"
                                                   : "green";
    return fmt::format("Assets/Pictures/Offers/{}_{}.svg", part, color);
}

void HubOfferWindow::Show(const ShopOfferCellSettings& look) {
    auto* offer = services.hubOffers.Config().TryGetOfferInfo(data_.offerId);
    if (!offer) return Close();
    const auto clock = services.hubOffers.ClockOf(data_.offerId);  // none if the offer is only previewed
    auto& info = offer->offerInfo;
    node.Find<Text>("Title").SetKey(look.headerNameKey);
    auto& card = node.Find<OfferCard>("Card");
    card.Show({.look = &look,
               .rewards = services.hubOffers.GetOfferRewards(info.offerId),
               .price = services.offers.products.GetOfferPriceData(info),
               .profitPercent = info.profitPercent,
               .endTime = clock ? std::optional(clock->UnixTargetSeconds()) : std::nullopt,
               .hasInfo = false});
    services.analytics.TrackIapOffer(info.productOfferId, mainButton,
                                     data_.isForceOpened ? OfferOpenedBy::Game : OfferOpenedBy::Player);

    isBuying_ = false;
    auto close = [this] {
        if (!isBuying_) Close();
    };
    if (clock) shown.Add(clock->Completed.Connect(close));
    shown.Add(services.signals.Get<StopOfferSignal>().Connect([this, close](const StopOfferSignal& stop) {
        if (stop.offerId == data_.offerId) close();
    }));
    StartOnClick(shown, {&card.Buy()}, [this] { return Buy(); });
    shown.Start(IgnoreHastyTaps(card.node));
    shown.Start(PlayAppearAnimation({&node.Find<Button>("Close")}));
}

Flow<> HubOfferWindow::Buy() {
    isBuying_ = true;
    const auto purchase = co_await services.purchases.TryBuyOffer(data_.offerId, std::string(placement_));
    if (purchase && purchase->isBought) co_return Close();
    isBuying_ = false;
    if (purchase) services.hints.Show(purchase->hintKey, node.Find<OfferCard>("Card").Buy().node);
}

HubOfferPackWindow::HubOfferPackWindow(Node& view, const Services& services)
    : HubOfferWindow(view, services, mainButton) {}

void HubOfferPackWindow::OnShow() {
    auto* visual = services.offers.visuals.GetVisualData(OfferId());
    if (!visual || !visual->popupSettings) return Close();
    Show(*visual->popupSettings);
    ColorHeader(node.Find("Header"), ColorSettings::GetRarityHeaderColor(visual->rarity));
    node.Find("Rarity").SetActive(false);
}

HubAdvisorOfferWindow::HubAdvisorOfferWindow(Node& view, const Services& services)
    : HubOfferWindow(view, services, Constants::Analytics::Hub::Placements::ADVISOR_OFFER_WINDOW) {}

void HubAdvisorOfferWindow::OnShow() {
    auto* offer = services.hubOffers.Config().TryGetOfferInfo(OfferId());
    auto* advisor = offer ? services.advisors.TryGetItemByKey(offer->Advisor()) : nullptr;
    if (!advisor) return Close();
    const auto& settings = advisor->settings;
    const ShopOfferCellSettings look{.background = OfferPictureOf(settings.itemRarity, "back"),
                                     .headerNameKey = settings.localizationTitleKey,
                                     .mainImage = settings.icon};
    Show(look);
    ColorHeader(node.Find("Header"), ColorSettings::GetRarityHeaderColor(settings.itemRarity));
    auto& rarity = node.Find<Text>("Rarity");
    rarity.Set(ToLocalisedFormat(settings.itemRarity));
    rarity.style.color = ColorSettings::GetRarityColorForLightTheme(settings.itemRarity);
    const float bonus = advisor->CalculateBonusForLevel(std::max(advisor->Level(), 1));  // the cards unlock level 1
    auto& description = node.Find<Text>("Description");
    description.node.SetActive(true);
    description.SetKey(Constants::Localization::Hub::HUB_ADVISOR_OFFER_DESCRIPTION,
                       {ToDecimalText(RoundMultiplier(bonus), 7)});
}

}  // namespace mapwright
