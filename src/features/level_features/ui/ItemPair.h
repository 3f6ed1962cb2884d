#pragma once
#include <array>

#include "engine/flow/Scope.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class FreeScreen;
class InventoryItem;
class InventoryRepository;
class Navigator;

// The two items that increase what a window gives, shown as "Item1" and "Item2" of its layout, and the "PurchasePanel"
// that advertises one of them. A tap on any of the three leads to the offer of that item's cards.
class ItemPair {
public:
    ItemPair(Node& view, InventoryRepository& inventory, Navigator& navigator, Scope& scene, std::string_view firstType,
             std::string_view secondType);

    // Either is nullptr when the game has no such item.
    InventoryItem* First() const { return items_[0]; }
    InventoryItem* Second() const { return items_[1]; }
    InventoryItem* Chosen() const { return chosen_; }  // nullptr if neither can be upgraded any further

    // While the scope lives, the buttons work and `itemChanged` is called for each new level.
    void Listen(Scope& scope, const std::function<void()>& itemChanged);
    // Shows both items, and chooses again which one is advertised.
    void UpdateView();
    void OpenOffer(const InventoryItem* item);
    // Opens an offer that the player didn't ask for, so it waits for its turn, and only then chooses the item. Only one
    // offer waits at a time.
    void OpenOfferInTurn(std::function<const InventoryItem*()> choose, FreeScreen& screen);

private:
    InventoryItem* Choose() const;
    Node& SlotOf(std::size_t index) const;

    Node& view_;
    InventoryRepository& inventory_;
    Navigator& navigator_;
    Scope& scene_;
    std::array<InventoryItem*, 2> items_;
    InventoryItem* chosen_ = nullptr;
    RunningFlow offerInTurn_;
};

}  // namespace mapwright
