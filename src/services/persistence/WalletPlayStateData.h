#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>

#include "engine/data/Limits.h"
#include "services/core/ids/ResourceId.h"
#include "services/query/ThreadSafeList.h"

namespace mapwright {

// The amount of one currency.
struct WalletData {
    ResourceId guid;
    std::int64_t value = 0;

    void Fields(auto& field) {
        field("guid", guid);
        field("value", value, notNegative);
    }
};

// The player's wallet, for both maps.
struct WalletPlayStateData {
    ThreadSafeList<WalletData> wallet;

    // Returns nothing for a currency that was never saved.
    std::optional<std::int64_t> TryGetValue(ResourceId currency) const {
        auto found = std::ranges::find(wallet, currency, &WalletData::guid);
        return found == wallet.end() ? std::nullopt : std::optional(found->value);
    }
    void SetValue(ResourceId currency, std::int64_t amount) {
        auto found = std::ranges::find(wallet, currency, &WalletData::guid);
        if (found == wallet.end())
            wallet.Add({currency, amount});
        else
            found->value = amount;
    }

    void Fields(auto& field) { field("wallet", wallet); }
};

}  // namespace mapwright
