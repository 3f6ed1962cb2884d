#include "features/enemies/MapEnemiesAnalytics.h"

#include "features/enemies/EnemiesAnalyticsNames.h"
#include "services/wrapper/AnalyticsManager.h"
#include "world/economy/Building.h"
#include "world/levels/analytics/AnalyticsDataAggregator.h"

namespace mapwright {

namespace Names = Constants::Analytics::Enemies;

MapEnemiesAnalytics::MapEnemiesAnalytics(MapEnemiesFeature& feature, Raids& raids, BuildingDestructionInfo& destruction,
                                         AnalyticsManager& manager, const AnalyticsDataAggregator& aggregator)
    : manager_(manager), aggregator_(aggregator) {
    listeners_.Add(feature.VillageOpened.Connect([this](const VillageReward& reward) { OpenVillage(reward); }));
    listeners_.Add(raids.Ended.Connect([this, &destruction](const MapEnemyGang& gang) {
        Track(Names::BUILDING_DESTROYED, destruction.DestructionOf(gang.targetBuilding));
    }));
    listeners_.Add(
        destruction.Repaired.Connect([this](const Destruction& before) { Track(Names::BUILDING_REPAIRED, before); }));
}

void MapEnemiesAnalytics::OpenVillage(const VillageReward& reward) {
    constexpr std::string_view types[] = {"Defender", "Gold", "Upgrade", "Enemy"};
    Track(Names::VILLAGE_OPEN, {{"type", types[static_cast<int>(reward.type)]}, {"amount", reward.ValueAsInt()}});
}

void MapEnemiesAnalytics::Track(std::string_view event, const Destruction& destruction) {
    Track(event, {{"building", destruction.building.data->title},
                  {"destruction_level", destruction.stage},
                  {"destruction_max_level", destruction.stageCount},
                  {"repair_price", destruction.repairPrice}});
}

void MapEnemiesAnalytics::Track(std::string_view event, Json::Members parameters) {
    manager_.TrackEvent(event, Json::Object(std::move(parameters)).Write(), aggregator_.GetLevelDataJson());
}

}  // namespace mapwright
