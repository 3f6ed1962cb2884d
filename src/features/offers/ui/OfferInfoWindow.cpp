#include "features/offers/ui/OfferInfoWindow.h"

#include "features/offers/catalogue/InfoPopupOfferSettings.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "features/rewards/ui/RarityHeader.h"
#include "features/rewards/ui/WindowTaps.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

void ShowAmount(Node& row, const OfferRewardElement& element) {
    auto& [visual, reward] = element;
    row.Find<Image>("Icon").Set(visual.awardSprite.empty() ? visual.awardBackSprite : visual.awardSprite);
    row.Find<Text>("Count").Set("x" + ToKFormat(reward.awardCount));
}

}  // namespace

OfferInfoWindow::OfferInfoWindow(Node& view, OfferController& offers, const OfferServices& services,
                                 const InventorySettings& inventorySettings, Signals& signals)
    : Window(view), offers_(offers), services_(services), inventorySettings_(inventorySettings), signals_(signals) {}

void OfferInfoWindow::OnCreate() { CloseOnBackground(*this); }

void OfferInfoWindow::OnShow() {
    if (!offer_) return Close();
    if (auto* look = offer_->ShopLook()) {
        node.Find<Text>("Title").SetKey(look->headerNameKey);
        ColorHeader(node.Find("Header"), offer_->HeaderColor());
    }
    ShowRows();
    shown.Add(offer_->AmountsChanged.Connect([this] { ShowRows(); }));
    shown.Add(signals_.Get<StopOfferSignal>().Connect([this] { Close(); }));

    node.Find("Timer").SetActive(offer_->ShowsTimer());
    if (!offer_->ShowsTimer()) return;
    node.Find<Countdown>("Timer").SetEndTime(offer_->clock->UnixTargetSeconds());
    shown.Add(offer_->clock->Completed.Connect([this] { Close(); }));
}

// Shows as many large rows as cards, and at least one. The elements with the highest priority get them, cards or not.
void OfferInfoWindow::ShowRows() {
    auto elements = offer_->Rewards();
    std::ranges::stable_sort(elements, std::greater(), [this](const OfferRewardElement& element) {
        return services_.infos.GetItemPriority(element.reward.rewardGuid);
    });
    const auto cards = std::ranges::count_if(elements, [](auto& element) { return !element.reward.isResource; });
    const auto large = std::min<std::size_t>(std::max<std::size_t>(cards, 1), elements.size());

    const std::span all(elements);
    auto showCard = [this](Node& row, const OfferRewardElement& element) { ShowCardRow(row, element); };
    FillList(node.Find("SingleCard"), all.first(large == 1 ? 1 : 0), showCard);
    FillList(node.Find("MultiCard"), all.first(large == 1 ? 0 : large), showCard);
    FillList(node.Find("Resource"), all.subspan(large), ShowAmount);
    node.Find("Resources").SetActive(large < all.size());
}

void OfferInfoWindow::ShowCardRow(Node& row, const OfferRewardElement& element) {
    auto* item = services_.inventory.TryGetItemByKey(element.reward.rewardGuid);
    ShowAmount(row, element);
    row.Find<Image>("Back").Set(inventorySettings_.BackOf(item ? item->settings.itemRarity : Rarity::Common));
    row.Find<Text>("Name").Set(element.visual.ItemName());
    row.Find<Text>("Description").Set(element.visual.ItemDescription());
    row.Find("Bonus").SetActive(item != nullptr);
    if (!item) return;
    row.Find<Text>("Bonus/Current").Set(item->GetBonusText(item->CurrentMultiplierBonus()));
    row.Find<Text>("Bonus/Increased").Set(offer_->CalculateProfit(element.reward));
}

}  // namespace mapwright
