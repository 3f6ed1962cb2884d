#include "features/level_features/map_chests/MapChestFeature.h"

#include "engine/base/Random.h"
#include "engine/flow/Loop.h"
#include "features/level_features/KeepOffLines.h"
#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/SaveService.h"
#include "services/wrapper/ReadTunedOrShipped.h"
#include "world/levels/MapComposer.h"

namespace mapwright {

bool MapChestFeature::CanBeEnabled() const {
    const int start = services_.config.mapChestSectorStartIndex;
    if (start == 0 || start == 1) return start == 1;
    return !services_.config.mapChestRewards.empty() && services_.gameState->totalOpenSector >= start;
}

void MapChestFeature::Initialize() {
    info_ = ReadTunedOrShipped<MapChestFeatureInfo>(services_.config, services_.files, "mapChestRewards",
                                                    [](auto& info) { return !info.rewards.empty(); });
    for (auto& chest : services_.level.SavedChests())
        if (auto* tile = services_.map.Find(chest.hex); tile && tile->Free()) Place(chest);
    sectorUnlocked_ = services_.sectors.OnSectorUnlocked.Connect([this](int sector) { OnSectorUnlocked(sector); });
}

// The timer keeps running while there are too many chests or no income, so the next chest comes as soon as it may.
void MapChestFeature::Tick() {
    ReturnCells();
    timer_ += Loop::stepSeconds;
    if (timer_ < info_.instantiationInterval || info_.maxCount <= static_cast<float>(mapChests_.size())) return;
    if (services_.gpm.Gpm() == 0) return;
    timer_ = 0;
    auto free = services_.map.GetEmptyOpenCells();
    if (std::ssize(free) < info_.countAvailableHexToStart) return;
    KeepOffLines(free, services_.connections);
    if (!free.empty()) CreateChest(Random::Pick(free));
}

void MapChestFeature::OnSectorUnlocked(int sector) {
    for (int count = Random::Range(1, 3); count > 0; --count) {
        auto free = services_.map.GetEmptyClosedCells();
        std::erase_if(free, [&](Hex hex) { return services_.map.At(hex).sector != sector; });
        if (!free.empty()) CreateChest(Random::Pick(free));
    }
}

// Offers sell cards, so the cycle skips them until the player has an inventory.
const MapChestJsonData* MapChestFeature::GetChestData() {
    for (std::size_t tries = info_.rewards.size(); tries > 0; --tries) {
        auto& entry =
            info_.rewards[static_cast<std::size_t>(services_.gameState->openMapChestsCount++) % info_.rewards.size()];
        if (entry.chestType != MapChestType::Offer || services_.inventory.AreItemsOffered()) return &entry;
    }
    Log::Warning("MapChestFeature", "The cycle of rewards has nothing that a chest can hold now");
    return nullptr;
}

void MapChestFeature::CreateChest(Hex hex) {
    const auto* entry = GetChestData();
    if (!entry) return;
    const auto gpm = static_cast<float>(static_cast<double>(std::max<std::uint64_t>(services_.gpm.Gpm(), 1)));
    const MapChestData chest{hex, entry->chestType, RoundUp(entry->coinsMultiplier * gpm), entry->crystalsCount};
    services_.level.SavedChests().Add(chest);
    Place(chest);
}

void MapChestFeature::Place(const MapChestData& chest) {
    services_.map.OccupyCell(chest.hex);
    mapChests_.push_back(chest);
    ChestPlaced.Raise(chest);
}

const MapChestData* MapChestFeature::Find(Hex hex) const {
    const auto found = std::ranges::find(mapChests_, HexData(hex), &MapChestData::hex);
    return found == mapChests_.end() ? nullptr : &*found;
}

bool MapChestFeature::Contains(Hex hex) const { return Find(hex) && !services_.guides.IsAnyGuideStarted(); }

void MapChestFeature::Take(Hex hex) {
    if (auto* chest = Find(hex)) ChestClicked.Raise(MapChestData(*chest));
}

Refusal MapChestFeature::ProcessMapChest(MapChestData chest, ChestChoice choice) {
    if (std::erase(mapChests_, chest) == 0) return Refusal::NotAvailable;
    while (services_.level.SavedChests().Remove(chest))
        continue;  // a copy in a damaged save would come back and pay again
    const bool pays = chest.chestType == MapChestType::Free ||
                      (chest.chestType != MapChestType::Offer && choice == ChestChoice::Claimed);
    if (pays) {
        services_.wallet.TryAccrue({Constants::UserResource::COIN, chest.countCoins},
                                   Constants::Analytics::Income::MAP_CHEST);
        services_.wallet.TryAccrue({Constants::UserResource::CRYSTAL, chest.countCrystals},
                                   Constants::Analytics::Income::MAP_CHEST);
    }
    leaving_.push_back({chest.hex, (pays ? secondsToOpen : 0) + secondsToShrink});
    services_.saves.Commit();
    ChestProcessed.Raise(chest, pays);
    return Refusal::None;
}

void MapChestFeature::ReturnCells() {
    for (auto& [hex, seconds] : leaving_)
        if ((seconds -= Loop::stepSeconds) <= 0) services_.map.ReturnCell(hex);
    std::erase_if(leaving_, [](auto& chest) { return chest.seconds <= 0; });
}

}  // namespace mapwright
