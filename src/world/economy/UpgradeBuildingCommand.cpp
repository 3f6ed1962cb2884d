#include "world/economy/UpgradeBuildingCommand.h"

#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/EconomyTexts.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/IProductItems.h"
#include "world/economy/PriceIncrementDataLayer.h"

namespace mapwright {

BuildingUpgradePriceInfoProvider::BuildingUpgradePriceInfoProvider(SaveService& saves, const Map& map,
                                                                   const MapRules& rules,
                                                                   const PriceIncrementDataLayer& increments,
                                                                   const KwoWrapperGameConfig& config)
    : map_(map), rules_(rules), increments_(increments), config_(config), data_(saves, rules.buildingRecord) {}

PriceAward BuildingUpgradePriceInfoProvider::CalculateUpgradePriceForBuilding(const Building& building) const {
    auto* next = building.GetNextData();
    if (!IsProducer(building.Type()) || !next || next->price.empty()) return {};

    Amount authored = next->price.front().amount;
    int sector = map_.At(building.hex).sector;
    float base = static_cast<float>(authored);
    if (sector > building.data->softUpgradeSectorNumberApply)
        base = building.data->softUpgradeCoefficient * static_cast<float>(MultiplySaturated(authored, sector - 1));

    float increment = increments_.GetBuildingPriceIncrement();
    float upgrades = static_cast<float>(data_->levelBuildingUpgradeCount) * config_.buildingUpgradePriceIncrement;
    // The order of these steps affects rounding, so each map keeps its own.
    float grown = base * increment;
    float total = rules_.isUpgradeIncrementLast ? (base + base * upgrades) * increment : grown + grown * upgrades;
    float step = grown > static_cast<float>(rules_.upgradesInTensAbove) ? 10 : 1;
    return {rules_.coin, RoundToPosition(RoundHalfEven(total), step)};
}

Refusal UpgradeBuildingCommand::CheckItem(const Building& building) const {
    namespace Texts = Constants::Localization::UpgradeHouse;
    const auto item =
        services_.items ? services_.items->FindItemOfProduct(building.data->producedResource) : std::nullopt;
    if (!item || building.level < item->maxBuildingLevel) return Refusal::None;
    if (!item->nextBlockLevel) return Refusal::NotAvailable;
    if (item->level == 0) return Texts::FIND_ITEM_LEVEL;
    return {Texts::REQUIRES_ITEM_LEVEL, {}, {std::to_string(*item->nextBlockLevel)}};
}

Refusal UpgradeBuildingCommand::Check(const Building& building, UpgradePayment payment) const {
    if (!building.open || !services_.rules.IsOwnedByPlayer(services_.map.At(building.hex)) ||
        building.IsMaxLevelReached())
        return Refusal::NotAvailable;
    if (auto* city = services_.cities.Find(building))
        return city->isUpdateAvailable ? Refusal::None : Refusal::NotAvailable;
    if (!IsProducer(building.Type())) return Refusal::NotAvailable;
    if (auto blocked = CheckItem(building); blocked.IsRefused()) return blocked;
    if (payment == UpgradePayment::Free) return Refusal::None;
    return services_.wallet.Check(services_.prices.CalculateUpgradePriceForBuilding(building));
}

Refusal UpgradeBuildingCommand::TryUpgradeBuilding(Building& building, UpgradePayment payment) {
    const auto refusal =
        services_.wallet.Pay(Check(building, payment), Constants::Analytics::Withdraw::MAP_UPGRADE_BUILDING);
    if (refusal.IsRefused()) return refusal;
    if (auto* city = services_.cities.Find(building)) city->exchangeStorage->Remove(city->exchangeStorage->Count());
    services_.buildings.LevelUp(building);
    services_.prices.CountUpgrade();
    services_.signals.Get<UpgradeBuildingSignal>().Raise({building, refusal.price, payment == UpgradePayment::Free});
    return refusal;
}

}  // namespace mapwright
