#include "features/rewards/ui/InventoryWindowItemsPanel.h"

#include <map>

#include "engine/widgets/Layouts.h"
#include "engine/widgets/Visuals.h"
#include "features/rewards/inventory/Inventory.h"
#include "shell/ui/Anchors.h"

namespace mapwright {

void InventoryWindowItemsPanel::Fields(RecordFields& field) { field("windowCard", windowCard); }

void InventoryWindowItemsPanel::Redraw(Inventory& feature, const CreateData& createData, const Rank& rank) {
    std::vector<InventoryItem*> items;
    std::map<const InventoryItem*, int> ranks;  // computed once per item, since sorting asks many times
    for (auto& item : feature.Items()) {
        items.push_back(&item);
        ranks[&item] = rank ? rank(item) : 0;
    }
    std::ranges::stable_sort(items, {}, [&](auto* item) {
        return std::tuple(!item->IsReceived(), ToWeight(item->settings.itemRarity), ranks.at(item));
    });
    const auto receivedCount = std::ranges::count_if(items, &InventoryItem::IsReceived);

    auto &received = node.Find("Received"), &toBeReceived = node.Find("ToBeReceived");
    received.SetActive(receivedCount > 0);
    received.Find<Text>("Counter").Set(fmt::format("{}/{}", receivedCount, items.size()));
    toBeReceived.SetActive(receivedCount < std::ssize(items));

    SetCardCount(items.size());
    firstToUpgrade_ = nullptr;
    for (std::size_t i = 0; auto* item : items) {
        auto& card = *cards_[i++];
        card.node.MoveTo((item->IsReceived() ? received : toBeReceived).Find("Cards"));
        card.node.MoveToFront();
        card.UpdateVisuals(createData(*item));
        if (!firstToUpgrade_ && feature.Upgrades().IsItemCanBeUpgraded(*item)) firstToUpgrade_ = &card;
    }
    anchor_ = firstToUpgrade_ ? anchors_.Add("first_upgradable_card", firstToUpgrade_->node) : Connection();
}

void InventoryWindowItemsPanel::SetCardCount(std::size_t count) {
    while (cards_.size() < count)
        cards_.push_back(&layouts_.Build(windowCard, node.Find("Cards")).Get<InventoryWindowCard>());
    for (; cards_.size() > count; cards_.pop_back()) cards_.back()->node.Remove();
}

}  // namespace mapwright
