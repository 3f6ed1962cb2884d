#include "features/offers/ui/ItemOfferWindow.h"

#include "engine/base/Log.h"
#include "features/offers/controller/OfferController.h"
#include "features/offers/controller/OfferPurchaseService.h"
#include "features/offers/ui/OfferPrice.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "features/rewards/ui/RarityHeader.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/resources/RarityText.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/wrapper/IAnalyticsService.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

// The picture of the currency that the item boosts; empty for all other items.
std::string_view BoostedPictureOf(std::string_view itemType) {
    using namespace InventoryItemTypes;
    if (itemType == COIN_WATCH || itemType == INVESTOR_MONEY_BONUS) return "Assets/Pictures/Resources/coin.svg";
    if (itemType == STAR_WATCH) return "Assets/Pictures/Resources/star.svg";
    return itemType == INVESTOR_CRYSTAL_CHANCE ? "Assets/Pictures/Resources/crystal.svg" : "";
}

void ShowStep(Node& step, int level, std::string_view bonus) {
    step.Find<Text>("Level").SetKey(Constants::Localization::Global::LV_KEY, {std::to_string(level)});
    step.Find<Text>("Bonus").Set(bonus);
}

}  // namespace

ItemOfferWindow::ItemOfferWindow(Node& view, InventoryFeature& inventory, OfferController& offers,
                                 OfferPurchaseService& purchases, Navigator& navigator, HintPopupService& hints,
                                 IAnalyticsService& analytics)
    : Window(view),
      inventory_(inventory),
      offers_(offers),
      purchases_(purchases),
      navigator_(navigator),
      hints_(hints),
      analytics_(analytics) {}

ResourceId ItemOfferWindow::Sample() { return IdToGuidConverter::GetGuid("item_coins_clock"); }

void ItemOfferWindow::OnCreate() { CloseOnBackground(*this); }

void ItemOfferWindow::OnShow() {
    const auto* item = inventory_.TryGetItemByKey(key_);
    if (!item) {
        Log::Error(Row().id, "The inventory has no item {}", key_);
        return Close();
    }
    const auto offer = offers_.GetOrCreateOffer(offers_.GetOfferIdFromItemGuid(key_));
    Setup(*item);
    CalculateBonusAndLevel(*item, offer.get());
    for (auto* name : {"Contents", "Buy"}) node.Find(name).SetActive(offer != nullptr);
    if (offer) {
        SetOfferInfo(*offer);
        shown.Start(IgnoreHastyTaps(node.Find("Buy")));
        StartOnClick(shown, {&node.Find<Button>("Buy")}, [this, id = offer->Id()] { return ClickBuy(id); });
    }

    const auto* below = navigator_.PreviousScreen();
    analytics_.TrackIapOffer(offer ? offer->info.productOfferId : "",
                             below ? below->Row().id : Constants::Analytics::WindowsName::MAIN_WINDOW,
                             OfferOpenedBy::Player);
}

void ItemOfferWindow::Setup(const InventoryItem& item) {
    const auto& settings = item.settings;
    ColorHeader(node.Find("Header"), settings.itemRarity);
    node.Find<Text>("Title").SetKey(settings.localizationTitleKey);
    node.Find<Text>("Description").SetKey(settings.descriptionKey);
    node.Find<Text>("Rarity").Set(ToLocalisedFormat(settings.itemRarity));
    node.Find<Shape>("Rarity").style.fill = ColorSettings::GetRarityColorForLightTheme(settings.itemRarity);
    for (auto* name : {"ItemImage", "ItemInCards"}) node.Find<Image>(name).Set(settings.icon);
    if (auto* card = inventory_.Cards().GetIconByRarity(settings.itemRarity))
        node.Find<Image>("CardPicture").Set(card->doubleIcon);
    const auto boosted = BoostedPictureOf(settings.itemType);
    for (auto* name : {"From/Boosted", "To/Boosted"}) {
        node.Find(name).SetActive(!boosted.empty());
        node.Find<Image>(name).Set(boosted);
    }
}

// Ignores the offer's stars and, if it has several kinds of cards, all but the last.
void ItemOfferWindow::CalculateBonusAndLevel(const InventoryItem& item, const Offer* offer) {
    ShowStep(node.Find("From"), item.Level(), item.GetBonusText(item.CurrentMultiplierBonus()));
    ShowStep(node.Find("To"), item.Level() + 1, offer ? "" : item.GetBonusText(item.NextMultiplierBonus()));
    if (!offer) return;
    for (auto& [visual, reward] : offer->Rewards()) {
        if (reward.isResource) continue;
        const auto* stack = inventory_.TryGetItemByKey(reward.rewardGuid);
        const int level = item.CalculateLevelWithExtraCards(stack ? stack->cards.Count() : 0, reward.awardCount);
        ShowStep(node.Find("To"), level, item.GetBonusText(item.CalculateBonusForLevel(level)));
    }
}

void ItemOfferWindow::SetOfferInfo(const Offer& offer) {
    node.Find<OfferPrice>("Buy").Show(offer.PriceData());
    node.Find<Text>("Profit/Percent").Set(fmt::format("{}%", offer.info.profitPercent));
    for (auto* name : {"Stars", "Cards"}) node.Find(name).SetActive(false);
    for (auto& [visual, reward] : offer.Rewards()) {
        auto& content = node.Find(reward.isResource ? "Stars" : "Cards");
        content.SetActive(true);
        content.Find<Text>("Count").Set(fmt::format("x {}", reward.awardCount));
        if (reward.isResource) content.Find<Image>("Picture").Set(visual.awardBackSprite);
    }
}

Flow<> ItemOfferWindow::ClickBuy(std::string offerId) {
    const auto purchase = co_await purchases_.TryBuyOffer(offerId, Row().id);
    if (!purchase) co_return;
    if (!purchase->isBought) co_return hints_.Show(purchase->hintKey, node.Find("Buy"));
    co_await WaitEvent(ScreenState::Focus);
    Close();
}

}  // namespace mapwright
