#pragma once
#include <map>
#include <optional>
#include <span>

#include "features/rewards/inventory/Inventory.h"

namespace mapwright {

struct ItemProgress {
    Amount held = 0, needed = 1;  // cards, for the next level
};

// Finds items by id alone, in all inventories that exist now. They are searched in the order in which they were made;
// the first match counts, and nullptr means that there is none.
class InventoryRepository {
public:
    const std::vector<Inventory*>& ActiveFeatures() const { return features_; }

    Inventory* TryGetFeature(ResourceId key) const;
    InventoryItem* TryGetItemByKey(ResourceId key) const;
    InventoryItem* TryGetItemByType(std::string_view type) const;
    // The inventory whose items a random card stands for, and one of these items, drawn at random.
    Inventory* TryGetFeatureOfRandomCard(ResourceId randomCard) const;
    InventoryItem* TryGetRandomItem(ResourceId randomCard) const;

    bool CanItemBeUpgraded(ResourceId key) const;
    bool IsMaxLevelItem(ResourceId key) const;
    ItemProgress GetItemProgress(ResourceId key) const;
    Rarity GetRarity(ResourceId id) const;  // of an item or a random card; Common for anything else

    // What the player gets for these cards: the cards themselves, or a currency if their item is at its top level.
    std::optional<RewardData> TryConvertCard(RewardData cards) const;
    // The reverse: how many cards of the item this amount of the currency stands for.
    Amount GetCardFromCrystalCount(ResourceId key, Amount amount) const;

    // How a reward looks as a card: like the cards of its inventory or, for a currency, like those of the first
    // inventory. For anything else, returns nullptr and logs an error; such a reward isn't shown.
    const CardSettings* TryGetRewardCardSettings(ResourceId id) const;

    Event<Inventory&> FeatureRegistered, FeatureUnregistered;
    // The events of all upgrade services, passed on.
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
// Puts stars first, then crystals, then cards from the rarest down; otherwise the order stays.
std::vector<RewardData> Sort(std::span<const RewardData> rewards, const InventoryRepository& inventory);
}  // namespace Sorters::ChestRewardSorter

}  // namespace mapwright
