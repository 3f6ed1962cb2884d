#include "features/offers/ui/OfferPackWindow.h"

#include "features/offers/controller/OfferPurchaseService.h"
#include "features/offers/ui/OfferCard.h"
#include "features/offers/ui/OfferInfoWindow.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "features/rewards/ui/MainRewardWindow.h"
#include "features/rewards/ui/RarityHeader.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/wrapper/IAnalyticsService.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

struct BuildingPreviewItem {
    std::string buildingImage, resourceImage, profitText;
};

// The buildings that would earn more with the offer's cards.
std::vector<BuildingPreviewItem> RelativeBuildings(const Offer& offer, const OfferPackWindow::Services& services) {
    std::vector<BuildingPreviewItem> previews;
    for (auto& [visual, reward] : offer.Rewards()) {
        auto* item = services.inventory.TryGetItemByKey(reward.rewardGuid);
        if (!item || !item->settings.BoostsBuildings()) continue;
        for (auto& resource : services.resources.GetAllByProductionType(item->settings.resourceProductionTypeBlock))
            if (auto* building = services.buildings.GetDataByResource(resource.guid))
                previews.push_back({building->buildingImage, resource.icon, offer.CalculateProfit(reward)});
    }
    return previews;
}

}  // namespace

OfferCard& OfferPackWindow::Card() { return node.Find<OfferCard>("Card"); }

void OfferPackWindow::OnShow() {
    offer_ = services_.offers.GetOrCreateOffer(data_.offerId);
    if (!offer_) return Close();
    services_.analytics.TrackIapOffer(offer_->info.productOfferId, data_.placement,
                                      data_.isOpenedByUser ? OfferOpenedBy::Player : OfferOpenedBy::Game);
    if (!offer_->PopupLook()) return Close();
    if (offer_->info.offerType == OfferType::StarterPack) services_.runtime.isStarterPackShown = true;
    FillInformation();

    isBuying_ = false;
    shown.Add(services_.signals.Get<StopOfferSignal>().Connect([this](const StopOfferSignal& stop) {
        if (stop.offerId == data_.offerId && !isBuying_) Close();
    }));
    shown.Add(offer_->AmountsChanged.Connect([this] {
        Card().SetRewards(offer_->ShownRewards());
        ShowPreviews();
    }));
    StartOnClick(shown, {&Card().Buy()}, [this] { return Buy(); });
    StartOnClick(shown, {&Card().Info()}, [this] { return ShowInfo(); });
    shown.Start(IgnoreHastyTaps(Card().node));
    shown.Start(PlayAppearAnimation({&node.Find<Button>("Close")}));
}

void OfferPackWindow::FillInformation() {
    node.Find<Text>("Title").SetKey(offer_->PopupLook()->headerNameKey);
    ColorHeader(node.Find("Header"), offer_->HeaderColor());
    auto card = CardDataOf(*offer_, offer_->PopupLook());
    card.textColor = offer_->TextColor();
    Card().Show(card);
    ShowPreviews();
}

void OfferPackWindow::ShowPreviews() {
    const auto previews = RelativeBuildings(*offer_, services_);
    node.Find("Previews").SetActive(!previews.empty());
    FillList(node.Find("Previews/Preview"), previews, [](Node& cell, const BuildingPreviewItem& preview) {
        cell.Find<Image>("Building").Set(preview.buildingImage);
        cell.Find<Image>("Resource").Set(preview.resourceImage);
        cell.Find<Text>("Bonus").Set(preview.profitText);
    });
}

Flow<> OfferPackWindow::ShowInfo() {
    const OfferInfoViewData data{offer_};
    co_await services_.navigator.ShowWindowAndHideCurrent<OfferInfoWindow>(data);
}

// The window stays open below the reward window, although its offer has ended.
Flow<> OfferPackWindow::Buy() {
    isBuying_ = true;
    const auto purchase = co_await services_.purchases.TryBuyOffer(data_.offerId, data_.placement);
    if (purchase && purchase->isBought) {
        co_await services_.navigator.AwaitWindowClose<MainRewardWindow>();
        co_return Close();
    }
    isBuying_ = false;
    if (purchase) services_.hints.Show(purchase->hintKey, Card().Buy().node);
}

}  // namespace mapwright
