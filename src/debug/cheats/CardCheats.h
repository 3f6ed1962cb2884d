#pragma once
#include "debug/console/Cheats.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

class GlobalInventoryStorage;
class Inventory;
class InventoryItem;

// The item whose cards the "Set amount" fields change. All groups of a panel share it: the last choice counts.
struct ChosenCards {
    InventoryItem* item = nullptr;
};

// A dropdown of all items; the first one is chosen from the start.
Cheat SelectItemCheat(Inventory& inventory, ChosenCards& chosen);
Cheat CardAmountCheat(GlobalInventoryStorage& storage, ChosenCards& chosen);
// Returns a switch for each item, which shows and changes whether the player owns it.
std::vector<Cheat> OwnedItemCheats(Inventory& inventory);

void AddCardsToAll(Inventory& inventory, GlobalInventoryStorage& storage, Amount cards);
// Leaves out items that have no top level.
void RaiseAllToTop(Inventory& inventory);

}  // namespace mapwright
