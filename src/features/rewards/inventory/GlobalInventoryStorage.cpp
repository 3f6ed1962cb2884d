#include "features/rewards/inventory/GlobalInventoryStorage.h"

#include <algorithm>

#include "services/wrapper/AnalyticsManager.h"
#include "world/economy/WalletService.h"

namespace mapwright {

GlobalInventoryStorage::GlobalInventoryStorage(InventoryRepository& repository, WalletService& wallet,
                                               AnalyticsManager* analytics)
    : repository_(repository), wallet_(wallet), analytics_(analytics) {}

std::optional<RewardData> GlobalInventoryStorage::TryAccrue(RewardData cards, std::string_view source) {
    auto* item = repository_.TryGetItemByKey(cards.Guid);
    if (!item) item = repository_.TryGetRandomItem(cards.Guid);
    if (!item || cards.Amount < 1) return {};
    cards.Guid = item->Key();
    if (!item->IsMaxLevel())
        Accrue(*item, cards.Amount, source);
    else if (auto worth = *repository_.TryConvertCard(cards); !wallet_.TryAccrue({worth.Guid, worth.Amount}, source))
        return {};
    return cards;
}

void GlobalInventoryStorage::Accrue(InventoryItem& item, Amount count, std::string_view source) {
    Track(Constants::Analytics::Inventory::ITEM_INCOME, item, count, source);
    item.cards.amount_ = AddSaturated(item.cards.amount_, count);
    item.cards.AddedOrRemoved.Raise(count);
    item.cards.Added.Raise(count);
    AddedOrRemoved.Raise(item, count, source);
}

void GlobalInventoryStorage::Withdraw(InventoryItem& item, Amount count, std::string_view nameWithdraw,
                                      ItemPayment payment) {
    count = std::clamp<Amount>(count, 0, item.cards.amount_);
    const auto* withCrystals = payment == ItemPayment::CrystalsForTheRest ? "True" : "False";
    Track(Constants::Analytics::Inventory::ITEM_UPGRADE, item, count, withCrystals);
    item.cards.amount_ -= count;
    item.cards.AddedOrRemoved.Raise(-count);
    AddedOrRemoved.Raise(item, -count, nameWithdraw);
}

void GlobalInventoryStorage::Track(std::string_view event, const InventoryItem& item, Amount count,
                                   std::string_view detail) const {
    if (!analytics_) return;
    auto fitted = [](Amount amount) { return Truncate<int>(static_cast<double>(amount)); };
    const auto storageName = fmt::format("{}_{}", item.settings.title, NameOf(item.settings.itemRarity));
    analytics_->TrackEvent(event, fitted(count), fitted(item.cards.Count()), storageName, detail);
}

}  // namespace mapwright
