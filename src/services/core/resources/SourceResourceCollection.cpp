#include "services/core/resources/SourceResourceCollection.h"

#include <algorithm>

#include "services/core/resources/Amount.h"

namespace mapwright {

void SourceResourceCollection::AddItem(BuildingId source, Amount amount) {
    auto entry = std::ranges::find(entries_, source, &Entry::sourceBuildingId);
    if (entry == entries_.end())
        entries_.push_back({{source, amount}});
    else
        entry->amount = AddSaturated(entry->amount, amount);
}

void SourceResourceCollection::AddItem(const SourceResourceCollection& other) {
    for (auto& entry : other.entries_) AddItem(entry.sourceBuildingId, entry.amount);
}

Amount SourceResourceCollection::AmountOf(BuildingId source) const {
    auto entry = std::ranges::find(entries_, source, &Entry::sourceBuildingId);
    return entry == entries_.end() ? 0 : entry->amount;
}

Amount SourceResourceCollection::GetItemsCount() const {
    Amount sum = 0;
    for (auto& entry : entries_) sum = AddSaturated(sum, entry.amount);
    return sum;
}

ResourceWithSource SourceResourceCollection::Next() const {
    auto entry = std::ranges::find_if(entries_, [](const Entry& entry) { return entry.amount > 0; });
    if (entry == entries_.end()) return {};
    return *entry;
}

Amount SourceResourceCollection::Remove(BuildingId source, Amount amount) {
    auto entry = std::ranges::find(entries_, source, &Entry::sourceBuildingId);
    if (entry == entries_.end()) return 0;
    auto taken = std::clamp<Amount>(amount, 0, std::max<Amount>(entry->amount, 0));
    entry->amount -= taken;
    return taken;
}

void SourceResourceCollection::MoveAmountTo(SourceResourceCollection& target, BuildingId source, Amount amount) {
    if (auto moved = Remove(source, amount)) target.AddItem(source, moved);
}

}  // namespace mapwright
