#include "features/rewards/chests/ChestController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "features/rewards/chests/ChestModel.h"
#include "features/rewards/chests/IRewardWindows.h"
#include "features/rewards/inventory/GlobalInventoryStorage.h"
#include "services/core/resources/KnownResources.h"
#include "services/wrapper/AnalyticsManager.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

std::string SourceOf(std::string_view placement) {
    using namespace Constants::Analytics::Events;
    return fmt::format("{}{}", IsEventPlacement(placement) ? CHEST_PREFIX : "", placement);
}

}  // namespace

ChestController::ChestController(ChestModel& model, InventoryRepository& inventory, GlobalInventoryStorage& cards,
                                 WalletService& wallet, AnalyticsManager* analytics)
    : model_(model), inventory_(inventory), cards_(cards), wallet_(wallet), analytics_(analytics) {}

ChestItems ChestController::AddRewardToPlayer(ChestKind kind, std::string_view placement) {
    const auto source = SourceOf(placement);
    const auto pack = model_.GetPack(kind);
    ChestItems granted;
    for (auto& entry : pack.loot) {
        if (auto got = TryAccrue({entry.id, entry.amount}, source))
            granted.loot.push_back(*got);
        else
            Log::Error("ChestController", "Cant accrue {}", IdToGuidConverter::GetId(entry.id));
    }
    model_.IncreaseChestIndex(kind);
    return granted;
}

std::optional<ChestItem> ChestController::TryAccrue(ChestItem entry, std::string_view source) {
    if (Constants::UserResource::IsStar(entry.id)) entry.id = Constants::UserResource::STAR;
    if (wallet_.TryAccrue({entry.id, entry.amount}, source)) return entry;

    if (auto* bag = inventory_.TryGetItemByType(InventoryItemTypes::BAG_WITH_CARDS); bag && bag->Exists())
        entry.bonusAmount =
            std::max<Amount>(RoundUp(bag->CurrentMultiplierBonus() * static_cast<float>(entry.amount)), 1);
    const auto cards = cards_.TryAccrue({entry.id, AddSaturated(entry.amount, entry.bonusAmount)}, source);
    if (!cards) return {};
    return ChestItem{cards->Guid, cards->Amount, entry.bonusAmount};
}

Flow<> ChestController::OpenChests(std::vector<ChestViewData> chests, IRewardWindows& windows) {
    auto ending = ChestEnding::Seen;
    for (int left = static_cast<int>(chests.size()); auto& chest : chests) {
        chest.chestNumber = left--;
        if (ending == ChestEnding::Seen) {
            ending = co_await windows.ShowChest(chest);
            OnChestOpen.Raise(chest.chestItems.ConvertToRewardData());
        }
        SendChestAnalytics(chest);
    }
}

void ChestController::SendChestAnalytics(const ChestViewData& chest) const {
    if (!analytics_) return;
    const auto parameters = Json::Object({{"type", chest.kind == ChestKind::Epic ? "Epic" : "Common"},
                                          {"price", chest.price},
                                          {"source", SourceOf(chest.placement)}});
    analytics_->TrackEvent(Constants::Analytics::Inventory::CHEST, parameters.Write());
}

}  // namespace mapwright
