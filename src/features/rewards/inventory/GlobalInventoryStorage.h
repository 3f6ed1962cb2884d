#pragma once
#include "features/rewards/inventory/InventoryRepository.h"

namespace mapwright {

class AnalyticsManager;

// The wallet for cards: every change to the cards of any inventory is made here, with its source or purpose.
class GlobalInventoryStorage {
public:
    GlobalInventoryStorage(InventoryRepository& repository, WalletService& wallet, AnalyticsManager* analytics);

    // Grants cards of an item; for a random card, the item is drawn first. Cards of an item at its top level are
    // converted to currency instead. Returns the cards, or nothing if no inventory has such an item or the amount is
    // below 1.
    std::optional<RewardData> TryAccrue(RewardData cards, std::string_view source);
    void Accrue(InventoryItem& item, Amount count, std::string_view source);  // never converts
    // Takes as many cards as there are, up to `count`.
    void Withdraw(InventoryItem& item, Amount count, std::string_view nameWithdraw, ItemPayment payment);

    Event<InventoryItem&, Amount, std::string_view> AddedOrRemoved;  // with the change, and its source or purpose

private:
    void Track(std::string_view event, const InventoryItem& item, Amount count, std::string_view detail) const;

    InventoryRepository& repository_;
    WalletService& wallet_;
    AnalyticsManager* analytics_;
};

}  // namespace mapwright
