#pragma once
#include "engine/flow/Scope.h"
#include "features/rewards/inventory/InventoryItem.h"
#include "world/economy/Refusal.h"

namespace mapwright {

struct InventoryRules;
struct InventoryServices;

enum class ItemPayment { CardsAndStars, CrystalsForTheRest };

// Raises the items of one inventory by a level, for their cards and for stars, or what the inventory takes in their
// place.
class InventoryUpgradeService {
public:
    InventoryUpgradeService(const InventoryRules& rules, InventoryServices& services);

    // NotAvailable at the top level and at the cap, NotEnoughCurrency when something is missing. The price is in stars,
    // or in crystals for what is missing.
    Refusal Check(const InventoryItem& item, ItemPayment payment = ItemPayment::CardsAndStars) const;
    // Checks, pays, raises the level and commits; then OnItemUpgraded or OnItemUpgradeFailed tells of it.
    Refusal UpgradeInventoryItem(InventoryItem& item, ItemPayment payment = ItemPayment::CardsAndStars);

    bool IsItemCanBeUpgraded(const InventoryItem& item) const { return Check(item).IsDone(); }
    bool HasEnoughCardsForUpgrade(const InventoryItem& item) const { return GetNeededCards(item) == 0; }
    // What is missing for the next level.
    Amount GetNeededCards(const InventoryItem& item) const;
    Amount GetNeededResources(const InventoryItem& item) const;
    PriceAward GetPriceOfNeeded(const InventoryItem& item) const;  // in crystals
    // How far all that the player has would take the item, with this on top.
    int CalculatePotentialLevel(const InventoryItem& item, Amount extraCards, Amount extraStars) const;

    Event<InventoryItem&> OnItemUpgraded{CallOrder::NewestFirst}, OnItemUpgradeFailed{CallOrder::NewestFirst};
    // Stars or cards have changed, so other items may be upgradable now. Once for a change, not for each item.
    Event<> OnItemUpgradeCapabilityChange{CallOrder::NewestFirst};

private:
    Refusal Pay(InventoryItem& item, ItemPayment payment);

    const InventoryRules& rules_;
    InventoryServices& services_;
};

}  // namespace mapwright
