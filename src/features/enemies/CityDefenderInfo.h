#pragma once
#include "features/enemies/MapEnemiesInfoProvider.h"

namespace mapwright {

struct Building;

// Knows how many defenders a city sends: those of its level, and those that villages have given it.
class CityDefenderInfo {
public:
    CityDefenderInfo(MapEnemiesUserDataProvider& userData, const MapEnemiesInfoProvider& info)
        : data_(userData.data), info_(info.Info()) {}

    // False until the player has met the island's first nomads, because no raid comes before that.
    bool AreWorthShowing() const { return !data_->givenRewards.empty(); }
    int GetDefendersForCity(const Building& city) const;
    int GetDefenderCountForLevel(int level) const;
    int GetBonusDefendersForCity(const Building& city) const;
    [[nodiscard]] int AddBonusDefenderToCity(const Building& city, int amount);  // returns how many didn't fit

private:
    LevelSlot<MapEnemiesUserData>& data_;
    const VillageRewardsInfo& info_;
};

}  // namespace mapwright
