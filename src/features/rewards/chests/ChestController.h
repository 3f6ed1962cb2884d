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

// Empties chests into the player's storages, and later shows what was in them. The RewardService asks for both.
class ChestController {
public:
    ChestController(ChestModel& model, InventoryRepository& inventory, GlobalInventoryStorage& cards,
                    WalletService& wallet, AnalyticsManager* analytics);

    // Grants the next pack of the kind. Returns what the player really got, with the bonus from their bag of cards.
    ChestItems AddRewardToPlayer(ChestKind kind, std::string_view placement);
    // Shows one chest after another, until the player skips the rest. All of them are reported to analytics.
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
