#pragma once
#include <deque>
#include <list>

#include "features/enemies/Raids.h"
#include "features/enemies/VillageRewardGivers.h"
#include "services/core/lifecycle/Features.h"

namespace mapwright {

// The villages of nomads. When a village's hex is opened, the village gives the next reward of a cycle (defenders,
// gold, a free upgrade, or a raid) and vanishes.
class MapEnemiesFeature : public IGameplayFeature {
public:
    struct Services {
        MapEnemiesUserDataProvider& userData;
        MapEnemiesInfoProvider& info;
        BuildingDestructionInfo& destruction;
        VillageRewardGivers& givers;
        Raids& raids;
        Map& map;
        Buildings& buildings;
        SaveService& saves;
        const KwoWrapperGameConfig& config;
    };
    explicit MapEnemiesFeature(const Services& services) : services_(services) {}

    bool CanBeEnabled() const;
    // Call one of these before anything else is put on the map: a chest may lie where a village stood.
    void TryRemoveAlreadyOpenedVillages();
    void RemoveAllVillagesFromMap();  // if the feature is off

    void Initialize() override;
    void Tick() override;
    void Dispose() override { hexOpened_ = {}; }

    // The scale at which to draw a village. A village that was removed from the map stays visible while figures come
    // out of it.
    float ScaleOf(const Building& village) const;

    Event<const VillageReward&> VillageOpened;
    Event<const Building&> VillageVanishes;

private:
    struct OpenedVillage {
        const Building& building;
        std::unique_ptr<IVillageRewardGiver> giver;  // until its reward has ended
        float secondsOfGiving = 0;
        Scaling scale{1};
        bool isVanishing = false;
    };

    void OnHexOpened(Hex hex);
    void FindPendingVillages();
    void TryReactivateVillages();
    void GiveRewardForVillage(const Building& village, const VillageReward* reward);
    void Advance(OpenedVillage& village);

    const Services services_;
    std::deque<const Building*> toReactivate_;
    std::list<OpenedVillage> opened_;
    Connection hexOpened_;
};

}  // namespace mapwright
