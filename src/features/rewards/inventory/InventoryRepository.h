#pragma once
#include <map>
#include <optional>
#include <span>

#include "features/rewards/inventory/Inventory.h"

namespace mapwright {

struct ItemProgress {
    Amount held = 0, needed = 1;  // cards, for the next level
};

// Finds items in all inventories that exist now. Inventories are searched in the order in which they were created, and
// the first match is returned, or nullptr if there is none.
class InventoryRepository {
public:
    const std::vector<Inventory*>& ActiveFeatures() const { return features_; }

    Inventory* TryGetFeature(ResourceId key) const;
    InventoryItem* TryGetItemByKey(ResourceId key) const;
    InventoryItem* TryGetItemByType(std::string_view type) const;
    // The inventory whose items a random card stands for, and one of these items, drawn at random. If a tuned document
    // lacks all items of the card's rarity, one of the nearest rarity is drawn, since the player may have paid for it.
    Inventory* TryGetFeatureOfRandomCard(ResourceId randomCard) const;
    InventoryItem* TryGetRandomItem(ResourceId randomCard) const;

    bool CanItemBeUpgraded(ResourceId key) const;
    bool IsMaxLevelItem(ResourceId key) const;
    ItemProgress GetItemProgress(ResourceId key) const;
    Rarity GetRarity(ResourceId id) const;  // of an item or a random card; Common for anything else

    // What the player gets for these cards: the cards themselves, or a currency if their item is at its top level.
    std::optional<RewardData> TryConvertCard(RewardData cards) const;
    // The reverse: how many of the item's cards are worth this amount of the currency.
    Amount GetCardFromCrystalCount(ResourceId key, Amount amount) const;

    // Returns the look of a reward's card: that of its inventory or, for a currency, that of the first inventory. For
    // anything else, returns nullptr and logs an error; such a reward isn't shown.
    const CardSettings* TryGetRewardCardSettings(ResourceId id) const;

    Event<Inventory&> FeatureRegistered, FeatureUnregistered;
    // Forwarded from the upgrade services of all inventories.
    Event<InventoryItem&> OnItemUpgraded, OnItemUpgradeFailed;
    Event<Inventory&> OnItemUpgradeCapabilityChange;

private:
    friend Inventory;
    void Register(Inventory& feature);
    void Unregister(Inventory& feature);

    std::vector<Inventory*> features_;
    std::map<Inventory*, Scope> relays_;
};

namespace Sorters::ChestRewardSorter {
// Puts stars first, then crystals, then cards from the rarest down; otherwise keeps the order.
std::vector<RewardData> Sort(std::span<const RewardData> rewards, const InventoryRepository& inventory);
}  // namespace Sorters::ChestRewardSorter

}  // namespace mapwright
