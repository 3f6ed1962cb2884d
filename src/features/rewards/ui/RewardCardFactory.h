#pragma once
#include "features/rewards/ui/ChestCard.h"
#include "features/rewards/ui/ShiftCard.h"

namespace mapwright {

class Layouts;

// Makes the two sides of a reward's card, in the look of the inventory that it belongs to. For a reward without a card,
// both return nullptr and log an error.
class RewardCardFactory {
public:
    RewardCardFactory(Layouts& layouts, InventoryRepository& inventory) : layouts_(layouts), inventory_(inventory) {}

    ShiftCard* CreateShiftCard(ResourceId id, Node& parent);
    ChestCard* CreateChestCard(ResourceId id, Node& parent);  // hidden

private:
    Layouts& layouts_;
    InventoryRepository& inventory_;
};

}  // namespace mapwright
