#pragma once
#include "engine/flow/Signals.h"

namespace mapwright {

class AnalyticsManager;
class IProductItems;
struct LevelData;
struct UpgradeBuildingSignal;

// Tells analytics of every upgrade of a mine or a factory.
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
