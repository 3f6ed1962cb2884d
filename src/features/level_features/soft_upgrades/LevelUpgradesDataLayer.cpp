#include "features/level_features/soft_upgrades/LevelUpgradesDataLayer.h"

#include <algorithm>

namespace mapwright {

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
