#include "features/level_features/soft_upgrades/LevelUpgradesDataLayer.h"

#include "engine/base/Log.h"
#include "services/core/catalogues/LevelsSettings.h"
#include "services/core/ids/SaveIds.h"

namespace mapwright {

LevelUpgradesDataLayer::LevelUpgradesDataLayer(SaveService& saves, const LevelData& level)
    : level_(level), data_(saves, Constants::Database::LEVEL_UPGRADES_DATA) {
    if (data_->currentLevelName == level.name) return;
    if (!data_->currentLevelName.empty()) Log::Info("LevelUpgrades", "Another level serialization data. Clear data");
    Clear();
}

void LevelUpgradesDataLayer::Clear() { *data_ = {.currentLevelName = level_.name}; }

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
