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

// Empties chests into the player's storages, and later shows him what was in them. The RewardService asks for both.
class ChestController {
public:
    ChestController(ChestModel& model, InventoryRepository& inventory, GlobalInventoryStorage& cards,
                    WalletService& wallet, AnalyticsManager* analytics);

    // Grants the next pack of the kind. Gives what the player really got, with the bonus of his bag of cards.
    ChestItems AddRewardToPlayer(ChestKind kind, std::string_view placement);
    // One window after another, until the player skips the rest. Analytics hears of all of them.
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
