#pragma once
#include "engine/flow/Scope.h"
#include "features/rewards/inventory/InventoryItem.h"
#include "world/economy/Refusal.h"

namespace mapwright {

struct InventoryRules;
struct InventoryServices;

enum class ItemPayment { CardsAndStars, CrystalsForTheRest };

// Upgrades the items of one inventory. Each level costs cards of the item, and stars or the currency that the inventory
// uses instead.
class InventoryUpgradeService {
public:
    InventoryUpgradeService(const InventoryRules& rules, InventoryServices& services);

    // Returns NotAvailable at the top level and at the cap, and NotEnoughCurrency if something is missing. The price is
    // in stars or, with CrystalsForTheRest, in crystals for whatever is missing.
    Refusal Check(const InventoryItem& item, ItemPayment payment = ItemPayment::CardsAndStars) const;
    // Checks, pays, raises the level, announces it with OnItemUpgraded and commits. If refused, raises
    // OnItemUpgradeFailed.
    Refusal UpgradeInventoryItem(InventoryItem& item, ItemPayment payment = ItemPayment::CardsAndStars);

    bool IsItemCanBeUpgraded(const InventoryItem& item) const { return Check(item).IsDone(); }
    bool HasEnoughCardsForUpgrade(const InventoryItem& item) const { return GetNeededCards(item) == 0; }
    // How much is missing for the next level.
    Amount GetNeededCards(const InventoryItem& item) const;
    Amount GetNeededResources(const InventoryItem& item) const;
    PriceAward GetPriceOfNeeded(const InventoryItem& item) const;  // in crystals
    // Returns the level that the item could reach with everything that the player has, plus these extras. For the
    // event's advisors, the cards that the player has don't count.
    int CalculatePotentialLevel(const InventoryItem& item, Amount extraCards, Amount extraStars) const;

    Event<InventoryItem&> OnItemUpgraded{CallOrder::NewestFirst}, OnItemUpgradeFailed{CallOrder::NewestFirst};
    // Stars or cards have changed, so other items may be upgradable now. Raised once per change, not for each item.
    Event<> OnItemUpgradeCapabilityChange{CallOrder::NewestFirst};

private:
    Refusal Pay(InventoryItem& item, ItemPayment payment);

    const InventoryRules& rules_;
    InventoryServices& services_;
};

}  // namespace mapwright
