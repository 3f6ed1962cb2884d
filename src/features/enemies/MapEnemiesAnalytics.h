#pragma once
#include "features/enemies/MapEnemiesFeature.h"

namespace mapwright {

class AnalyticsDataAggregator;
class AnalyticsManager;

// Reports opened villages, what raids have done, and repairs.
class MapEnemiesAnalytics {
public:
    MapEnemiesAnalytics(MapEnemiesFeature& feature, Raids& raids, BuildingDestructionInfo& destruction,
                        AnalyticsManager& manager, const AnalyticsDataAggregator& aggregator);

private:
    void OpenVillage(const VillageReward& reward);
    void Track(std::string_view event, const Destruction& destruction);
    void Track(std::string_view event, Json::Members parameters);

    AnalyticsManager& manager_;
    const AnalyticsDataAggregator& aggregator_;
    Scope listeners_;
};

}  // namespace mapwright
