#include "features/level_features/ui/ItemPair.h"

#include "engine/base/Random.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/FreeScreen.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

constexpr Color colorTurnonImage = Color::FromHex(0xFFFFFF), colorTurnoffImage = Color::FromHex(0x9A948C);

bool CanRise(const InventoryItem* item) { return item && !item->IsMaxLevel(); }

void ShowItem(Node& slot, const InventoryItem& item) {
    namespace Texts = Constants::Localization::Global;
    auto& picture = slot.Find<Image>("Picture");
    picture.Set(item.settings.icon);
    picture.style.tint = item.Exists() ? colorTurnonImage : colorTurnoffImage;
    slot.Find("Padlock").SetActive(!item.Exists());
    auto& level = slot.Find<Text>("Level");
    level.node.SetActive(item.Exists());
    item.IsMaxLevel() ? level.SetKey(Texts::MAX_KEY) : level.SetKey(Texts::LV_KEY, {std::to_string(item.Level())});
}

// Waits for the end of the frame, because a window may be closing right now. A second tap opens no second offer.
Flow<> ShowOffer(Navigator& navigator, ResourceId item) {
    co_await EndOfFrame();
    co_await navigator.ShowWindowIfNotOpen<IItemOfferWindow>(item);
}

Flow<> ShowOfferInTurn(FreeScreen& screen, Navigator& navigator, std::function<const InventoryItem*()> choose) {
    const InventoryItem* item = nullptr;
    const auto isDue = [&] { return CanRise(item = choose()); };
    if (screen.AreInterruptionsSpaced() ? co_await screen.AwaitTurn(Interruption::Offer, isDue) : isDue())
        co_await ShowOffer(navigator, item->Key());
}

}  // namespace

ItemPair::ItemPair(Node& view, InventoryRepository& inventory, Navigator& navigator, Scope& scene,
                   std::string_view firstType, std::string_view secondType)
    : view_(view),
      inventory_(inventory),
      navigator_(navigator),
      scene_(scene),
      items_{inventory.TryGetItemByType(firstType), inventory.TryGetItemByType(secondType)} {}

Node& ItemPair::SlotOf(std::size_t index) const { return view_.Find(fmt::format("Item{}", index + 1)); }

void ItemPair::Listen(Scope& scope, const std::function<void()>& itemChanged) {
    for (std::size_t i = 0; i < items_.size(); ++i) {
        if (!items_[i]) continue;
        scope.Add(items_[i]->OnUpgradeOrExistsChanged.Connect(itemChanged));
        scope.Add(SlotOf(i).Get<Button>().Clicked.Connect([this, i] { OpenOffer(items_[i]); }));
    }
    scope.Add(view_.Find<Button>("GetItem").Clicked.Connect([this] { OpenOffer(chosen_); }));
}

void ItemPair::UpdateView() {
    for (std::size_t i = 0; i < items_.size(); ++i) {
        SlotOf(i).SetActive(items_[i] != nullptr);
        if (items_[i]) ShowItem(SlotOf(i), *items_[i]);
    }
    chosen_ = Choose();
    auto& panel = view_.Find("PurchasePanel");
    panel.SetActive(chosen_ != nullptr);
    if (!chosen_) return;
    auto& settings = chosen_->settings;
    if (auto* card = inventory_.TryGetFeature(chosen_->Key())->Cards().GetIconByRarity(settings.itemRarity))
        panel.Find<Image>("Card").Set(card->frame);
    panel.Find<Image>("PriceItem").Set(settings.icon);
    panel.Find<Text>("Name").SetKey(settings.localizationTitleKey);
}

// Returns the item that can still be upgraded. If both can, prefers one that the player lacks, or picks at random.
InventoryItem* ItemPair::Choose() const {
    const auto [first, second] = items_;
    if (!CanRise(first)) return CanRise(second) ? second : nullptr;
    if (!CanRise(second)) return first;
    if (first->Exists() != second->Exists()) return first->Exists() ? second : first;
    return Random::Pick(items_);
}

void ItemPair::OpenOffer(const InventoryItem* item) {
    if (CanRise(item)) scene_.Start(ShowOffer(navigator_, item->Key()));
}

void ItemPair::OpenOfferInTurn(std::function<const InventoryItem*()> choose, FreeScreen& screen) {
    if (!offerInTurn_.IsOver()) return;
    offerInTurn_ = scene_.Start(ShowOfferInTurn(screen, navigator_, std::move(choose)));
}

}  // namespace mapwright
