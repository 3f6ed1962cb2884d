#pragma once
#include "features/rewards/inventory/InventoryRepository.h"

namespace mapwright {

class AnalyticsManager;

// What the wallet is to currencies: all cards of all inventories come and go here, each change with its source or use.
class GlobalInventoryStorage {
public:
    GlobalInventoryStorage(InventoryRepository& repository, WalletService& wallet, AnalyticsManager* analytics);

    // Grants cards of an item, or of one that is drawn for a random card; those of an item at its top level go to the
    // wallet, converted. Gives the cards, or nothing when no inventory has such an item or the amount is below 1.
    std::optional<RewardData> TryAccrue(RewardData cards, std::string_view source);
    void Accrue(InventoryItem& item, Amount count, std::string_view source);  // never converts
    // Takes what there is, up to the amount.
    void Withdraw(InventoryItem& item, Amount count, std::string_view nameWithdraw, ItemPayment payment);

    Event<InventoryItem&, Amount, std::string_view> AddedOrRemoved;  // with the change, and its source or use

private:
    void Track(std::string_view event, const InventoryItem& item, Amount count, std::string_view detail) const;

    InventoryRepository& repository_;
    WalletService& wallet_;
    AnalyticsManager* analytics_;
};

}  // namespace mapwright
