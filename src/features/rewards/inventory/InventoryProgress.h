#pragma once
#include <algorithm>

#include "features/rewards/inventory/InventoryFeature.h"
#include "world/levels/analytics/AnalyticsDataAggregator.h"

namespace mapwright {

// Adds the inventory's figures to the snapshots that analytics takes.
class InventoryProgress : public IProgressSource {
public:
    explicit InventoryProgress(InventoryFeature& inventory) : inventory_(inventory) {}

    void Describe(ProgressFigures& figures) const override {
        figures.items = static_cast<int>(std::ranges::count_if(inventory_.Items(), &InventoryItem::Exists));
        figures.productionType = [this](ResourceId product) {
            auto* item = inventory_.TryGetItemByResource(product);
            return std::string(item ? item->settings.resourceProductionTypeBlock.Text() : "");
        };
    }

private:
    InventoryFeature& inventory_;
};

}  // namespace mapwright
