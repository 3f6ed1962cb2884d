#pragma once
#include <vector>

#include "services/core/resources/ResourceWithSource.h"

namespace mapwright {

// How many units of one resource came from which building. Entries that run out stay: their producer will deliver
// again.
class SourceResourceCollection {
public:
    // Saved as a list of {"Key": building id, "Value": amount}.
    struct Entry : ResourceWithSource {
        void Fields(auto& field) {
            field("Key", sourceBuildingId);
            field("Value", amount, notNegative);
        }
    };

    void AddItem(BuildingId source, std::int64_t amount);
    void AddItem(const SourceResourceCollection& other);
    std::int64_t AmountOf(BuildingId source) const;
    std::int64_t GetItemsCount() const;  // the sum over all buildings

    // Returns the building whose units leave next, and their number; an unknown building and 0 if there are none.
    ResourceWithSource Next() const;
    // Removes up to `amount` units of that building and returns how many it has removed.
    std::int64_t Remove(BuildingId source, std::int64_t amount);
    void MoveAmountTo(SourceResourceCollection& target, BuildingId source, std::int64_t amount);
    void Clear() { entries_.clear(); }

    bool Empty() const { return entries_.empty(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }

    void Fields(auto& field) { field("sourceResources", entries_); }

private:
    std::vector<Entry> entries_;
};

}  // namespace mapwright
