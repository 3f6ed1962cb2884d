#pragma once
#include <string>
#include <vector>

#include "services/core/ids/ResourceIds.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

enum class ChestKind { Common, Epic };

inline ResourceId IdOf(ChestKind kind) { return Constants::Chest::GetChestGuid(kind == ChestKind::Epic); }

struct ChestItem {
    ResourceId id;
    Amount amount = 0;       // with the bonus
    Amount bonusAmount = 0;  // what the bag of cards added

    friend bool operator==(const ChestItem&, const ChestItem&) = default;
    void Fields(auto& field) {
        field("id", id);
        field("amount", amount);
        field("bonusAmount", bonusAmount);
    }
};

// The contents of one chest, in the order in which they are shown.
struct ChestItems {
    std::vector<ChestItem> loot;

    std::vector<RewardData> ConvertToRewardData() const {
        std::vector<RewardData> rewards;
        for (auto& entry : loot) rewards.push_back({entry.id, entry.amount});
        return rewards;
    }

    friend bool operator==(const ChestItems&, const ChestItems&) = default;
    void Fields(auto& field) { field("loot", loot); }
};

// A chest whose loot the player owns already.
struct ChestViewData {
    std::string placement;
    std::string price;  // how it was paid for
    ChestKind kind = ChestKind::Common;
    ChestItems chestItems;
    int chestNumber = 1;  // how many of its kind are left to show, including this one
};

}  // namespace mapwright
