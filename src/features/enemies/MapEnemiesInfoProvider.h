#pragma once
#include "features/enemies/MapEnemiesUserData.h"
#include "features/enemies/VillageRewardsInfo.h"

namespace mapwright {

class Files;
struct KwoWrapperGameConfig;

// The tuned settings of villages, and the level's position in their cycle of rewards.
class MapEnemiesInfoProvider {
public:
    MapEnemiesInfoProvider(MapEnemiesUserDataProvider& userData, const KwoWrapperGameConfig& config, const Files& files)
        : data_(userData.data), config_(config), files_(files) {}

    void Initialize();
    const VillageRewardsInfo& Info() const { return info_; }

    const VillageReward* GetNextReward() const;  // nullptr if no reward is left for this level
    const VillageReward& GetNextReward(const VillageReward& after) const;  // even if it was given before
    const VillageReward* GetRewardById(int id) const;
    bool IsRewardCanBeGiven(const VillageReward& reward) const;
    void AddGivenRewardToUserData(const VillageReward& reward);

private:
    const VillageReward& At(std::ptrdiff_t place) const;

    LevelSlot<MapEnemiesUserData>& data_;
    const KwoWrapperGameConfig& config_;
    const Files& files_;
    VillageRewardsInfo info_;
};

}  // namespace mapwright
