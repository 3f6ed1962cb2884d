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

// The first item is chosen at once.
Cheat SelectItemCheat(Inventory& inventory, ChosenCards& chosen);
Cheat CardAmountCheat(GlobalInventoryStorage& storage, ChosenCards& chosen);
// A switch for each item: whether the player owns it.
std::vector<Cheat> OwnedItemCheats(Inventory& inventory);

void AddCardsToAll(Inventory& inventory, GlobalInventoryStorage& storage, Amount cards);
// Except for items that have no top level.
void RaiseAllToTop(Inventory& inventory);

}  // namespace mapwright
