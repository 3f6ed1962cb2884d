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

// One entry for each id, in the order in which the ids first occur, with the sum of their amounts.
std::vector<RewardData> CombineItems(std::span<const RewardData> rewards);

// Chests first, then cards, then currencies; otherwise the order stays the same.
std::vector<RewardData> SortItems(std::span<const RewardData> rewards);

}  // namespace mapwright
