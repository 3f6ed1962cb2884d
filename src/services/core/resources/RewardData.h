#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

// What the player is given: an entry of a chest, an offer, a reward list or a saved record.
struct RewardData {
    ResourceId Guid;
    mapwright::Amount Amount = 0;

    std::string_view ConfigId() const;  // the readable id

    friend bool operator==(const RewardData&, const RewardData&) = default;
    void Fields(auto& field) {
        field("Guid", Guid);
        field("Amount", Amount);
    }
};

// Returns one entry for each id, with the sum of its amounts, in the order in which the ids first occur.
std::vector<RewardData> CombineItems(std::span<const RewardData> rewards);

// Puts chests first, then cards, then currencies, and otherwise keeps the order.
std::vector<RewardData> SortItems(std::span<const RewardData> rewards);

}  // namespace mapwright
