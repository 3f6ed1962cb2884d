#include "features/level_features/soft_upgrades/LevelUpgradesDataLayer.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace mapwright {

LevelUpgradesDataLayer::LevelUpgradesDataLayer(SaveService& saves, PlayedLevel& level)
    : data_(saves, level, Constants::Database::LEVEL_UPGRADES_DATA) {
    if (data_.WasNew()) Log::Info("LevelUpgrades", "Another level serialization data. Clear data");
}

int LevelUpgradesDataLayer::BoughtStages(int id) const {
    return static_cast<int>(std::ranges::count(data_->boughtItemsGuids, id));
}

int LevelUpgradesDataLayer::FreeStages(int id) const {
    return static_cast<int>(std::ranges::count(data_->freeItemsGuids, id));
}

void LevelUpgradesDataLayer::SetBought(int id) {
    data_->freeItemsGuids.Remove(id);
    data_->boughtItemsGuids.Add(id);
}

}  // namespace mapwright
