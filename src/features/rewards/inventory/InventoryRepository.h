#pragma once
#include <map>
#include <optional>
#include <span>

#include "features/rewards/inventory/Inventory.h"

namespace mapwright {

struct ItemProgress {
    Amount held = 0, needed = 1;  // cards, for the next level
};

// For all who know only an id. Asks the inventories that live now, in the order in which they came; the first answer
// holds, and nullptr says that there is none.
class InventoryRepository {
public:
    const std::vector<Inventory*>& ActiveFeatures() const { return features_; }

    Inventory* TryGetFeature(ResourceId key) const;
    InventoryItem* TryGetItemByKey(ResourceId key) const;
    InventoryItem* TryGetItemByType(std::string_view type) const;
    // The inventory whose items a random card stands for, and one of them, drawn now.
    Inventory* TryGetFeatureOfRandomCard(ResourceId randomCard) const;
    InventoryItem* TryGetRandomItem(ResourceId randomCard) const;

    bool CanItemBeUpgraded(ResourceId key) const;
    bool IsMaxLevelItem(ResourceId key) const;
    ItemProgress GetItemProgress(ResourceId key) const;
    Rarity GetRarity(ResourceId id) const;  // of an item or a random card; Common for all else

    // What these cards are granted as: themselves, or a currency when their item is at its top level.
    std::optional<RewardData> TryConvertCard(RewardData cards) const;
    // The way back: how many cards of the item that much of the currency stands for.
    Amount GetCardFromCrystalCount(ResourceId key, Amount amount) const;

    // How a reward looks as a card: like those of its inventory, and a currency like those of the first one. For all
    // else the log has a line, and the reward is left out of the showing.
    const CardSettings* TryGetRewardCardSettings(ResourceId id) const;

    Event<Inventory&> FeatureRegistered, FeatureUnregistered;
    // What the upgrade services of all of them tell.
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
// Stars, crystals, then cards from the rarest down; otherwise the order stays.
std::vector<RewardData> Sort(std::span<const RewardData> rewards, const InventoryRepository& inventory);
}  // namespace Sorters::ChestRewardSorter

}  // namespace mapwright
