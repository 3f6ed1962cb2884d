#pragma once
#include "engine/flow/Signals.h"

namespace mapwright {

class AnalyticsManager;
class IProductItems;
struct LevelData;
struct UpgradeBuildingSignal;

// Reports every upgrade of a mine or factory to analytics.
class BuildingUpgradeReport {
public:
    BuildingUpgradeReport(Signals& signals, AnalyticsManager& analytics, const LevelData& level, IProductItems* items);

private:
    void Report(const UpgradeBuildingSignal& upgrade);

    AnalyticsManager& analytics_;
    const LevelData& level_;
    IProductItems* items_;
    Connection upgraded_;
};

}  // namespace mapwright
