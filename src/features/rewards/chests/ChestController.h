#pragma once
#include <span>

#include "engine/flow/Flow.h"
#include "features/rewards/chests/ChestItems.h"

namespace mapwright {

class AnalyticsManager;
class ChestModel;
class GlobalInventoryStorage;
class InventoryRepository;
class IRewardWindows;
class WalletService;

// Grants the contents of chests, and later shows them. The RewardService calls both.
class ChestController {
public:
    ChestController(ChestModel& model, InventoryRepository& inventory, GlobalInventoryStorage& cards,
                    WalletService& wallet, AnalyticsManager* analytics);

    // Grants the next pack of this kind. Returns what the player received, including the bonus from their bag of cards.
    ChestItems AddRewardToPlayer(ChestKind kind, std::string_view placement);
    // Shows one chest after another until the player skips the rest. Skipped chests are reported to analytics too.
    Flow<> OpenChests(std::vector<ChestViewData> chests, IRewardWindows& windows);

    Event<std::span<const RewardData>> OnChestOpen;  // with the loot, when a chest's window has closed

private:
    std::optional<ChestItem> TryAccrue(ChestItem entry, std::string_view source);
    void SendChestAnalytics(const ChestViewData& chest) const;

    ChestModel& model_;
    InventoryRepository& inventory_;
    GlobalInventoryStorage& cards_;
    WalletService& wallet_;
    AnalyticsManager* analytics_;
};

}  // namespace mapwright
