#include "world/economy/BuildingUpgradeReport.h"

#include "services/core/catalogues/LevelsSettings.h"
#include "services/wrapper/AnalyticsManager.h"
#include "world/economy/Building.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/IProductItems.h"

namespace mapwright {

BuildingUpgradeReport::BuildingUpgradeReport(Signals& signals, AnalyticsManager& analytics, const LevelData& level,
                                             IProductItems* items)
    : analytics_(analytics),
      level_(level),
      items_(items),
      upgraded_(signals.Get<UpgradeBuildingSignal>().Connect(
          [this](const UpgradeBuildingSignal& upgrade) { Report(upgrade); })) {}

void BuildingUpgradeReport::Report(const UpgradeBuildingSignal& upgrade) {
    auto& building = upgrade.building;
    if (!IsProducer(building.Type())) return;
    const auto found = items_ ? items_->FindItemOfProduct(building.data->producedResource) : std::nullopt;
    const auto item = found.value_or(IProductItems::Item());
    const auto parameters = Json::Object({{"soft_price", std::to_string(upgrade.price.amount)},
                                          {"item_name", item.title},
                                          {"item_type", item.type},
                                          {"production_type", item.productionType},
                                          {"continent_name", level_.name}});
    analytics_.TrackEvent(Constants::Analytics::BUILDING_UPGRADE, building.level, item.level, building.data->title,
                          parameters.Write());
}

}  // namespace mapwright
