#pragma once
#include <optional>
#include <string>

#include "engine/flow/Signals.h"
#include "services/core/ids/ResourceId.h"

namespace mapwright {

class AnalyticsManager;
struct LevelData;
struct UpgradeBuildingSignal;

// The item card that belongs to what a building makes. Whoever keeps the player's cards is bound as this.
class IProductItems {
public:
    struct Item {
        std::string title = "-", type = "-", productionType = "-";
        int level = 0;
    };
    virtual ~IProductItems() = default;
    virtual std::optional<Item> FindItemOfProduct(ResourceId product) const = 0;
};

// Tells analytics of every upgrade of a mine or a factory.
class BuildingUpgradeReport {
public:
    BuildingUpgradeReport(Signals& signals, AnalyticsManager& analytics, const LevelData& level,
                          const IProductItems* items);

private:
    void Report(const UpgradeBuildingSignal& upgrade);

    AnalyticsManager& analytics_;
    const LevelData& level_;
    const IProductItems* items_;
    Connection upgraded_;
};

}  // namespace mapwright
