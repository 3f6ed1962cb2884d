#pragma once
#include "features/rewards/ui/InventoryWindowCard.h"

namespace mapwright {

class Anchors;
class Inventory;
class Layouts;

// A scrolling list of the items of any inventory: those that the player has received, then those still to come. Lessons
// find the first item that can be upgraded as the anchor "first_upgradable_card".
//
//     {"name": "Advisors", "use": "InventoryItemsPanel", "InventoryWindowItemsPanel": {"windowCard": "AdvisorCard"}}
//     panel.Redraw(advisors, [this](InventoryItem& advisor) { return CreateCardWindowData(advisor); });
class InventoryWindowItemsPanel : public Component {
public:
    using CreateData = std::function<InventoryWindowCard::Data(InventoryItem&)>;
    using Rank = std::function<int(const InventoryItem&)>;

    InventoryWindowItemsPanel(Node& owner, Layouts& layouts, Anchors& anchors)
        : Component(owner), layouts_(layouts), anchors_(anchors) {}
    void Fields(RecordFields& field);

    std::string windowCard = "InventoryWindowCard";  // the layout of its cards

    // Sorts each of the two groups by rarity, common items first, and then by rank, lowest first.
    void Redraw(Inventory& feature, const CreateData& createData, const Rank& rank = {});
    // The cards in the order in which they are shown. Redrawing reuses them.
    const std::vector<InventoryWindowCard*>& Cards() const { return cards_; }
    InventoryWindowCard* GetFirstAvailableToUpgradeCell() const { return firstToUpgrade_; }

private:
    void SetCardCount(std::size_t count);

    Layouts& layouts_;
    Anchors& anchors_;
    std::vector<InventoryWindowCard*> cards_;
    InventoryWindowCard* firstToUpgrade_ = nullptr;
    Connection anchor_;
};

}  // namespace mapwright
