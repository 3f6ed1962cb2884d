#include "features/enemies/BuildingDestructionInfo.h"

#include <algorithm>

#include "services/persistence/SaveService.h"
#include "world/economy/Buildings.h"
#include "world/economy/GpmService.h"
#include "world/economy/WalletService.h"

namespace mapwright {

void BuildingDestructionInfo::Initialize() {
    for (auto [hex, points] : std::exchange(data_->damagedBuildings, {})) {
        auto* building = services_.buildings.TryGetBuilding(hex);
        if (building && IsProducer(building->Type()) && services_.map.At(hex).open) AddDamage(*building, points);
    }
}

void BuildingDestructionInfo::TryDamageBuilding(Building& building, int points) {
    if (std::ranges::count(ignoredBuildings_, &building) > 0) return;
    const int stage = GetBuildingDestructionStage(building);
    AddDamage(building, points);
    if (GetBuildingDestructionStage(building) != stage) services_.saves.Commit();
}

void BuildingDestructionInfo::AddDamage(Building& building, int points) {
    int& total = data_->damagedBuildings[building.hex];
    total = static_cast<int>(std::clamp<Amount>(Amount{total} + points, 0, countable.most));
    data_->cachedGpmForBuilding[building.hex] = services_.gpm.Gpm();
    if (IsBuildingDamaged(building)) Buildings::Damage(building);
    BuildingDamaged.Raise(building);
}

void BuildingDestructionInfo::EndBuildingIgnore(const Building& building) {
    if (auto found = std::ranges::find(ignoredBuildings_, &building); found != ignoredBuildings_.end())
        ignoredBuildings_.erase(found);
}

Refusal BuildingDestructionInfo::CheckRepair(const Building& building) const {
    if (!TryGetDestructionPoints(building)) return Refusal::NotAvailable;
    return services_.wallet.Check({services_.wallet.Coin().Resource(), CalculateRepairPriceForBuilding(building)});
}

Refusal BuildingDestructionInfo::TryRepairBuilding(Building& building) {
    const auto check = CheckRepair(building);
    if (check.IsRefused()) return check;
    const auto before = DestructionOf(building);
    data_->damagedBuildings.erase(building.hex);
    // Goals and reports don't count a repair as money spent, so the payment bypasses the wallet's signals.
    if (before.repairPrice > 0) services_.wallet.Coin().Remove(before.repairPrice);
    Buildings::Repair(building);
    Repaired.Raise(before);
    services_.saves.Commit();
    return check;
}

Amount BuildingDestructionInfo::CalculateRepairPriceForBuilding(const Building& building) const {
    const auto cached = data_->cachedGpmForBuilding.find(building.hex);
    const float gpm = cached == data_->cachedGpmForBuilding.end() ? 0 : static_cast<float>(cached->second);
    const auto stage = static_cast<float>(GetBuildingDestructionStage(building));
    auto& info = services_.info.Info();
    return RoundHalfEven(info.buildingRepairPrice * stage + gpm * info.gpmIncrementCoefficient);
}

std::optional<int> BuildingDestructionInfo::TryGetDestructionPoints(const Building& building) const {
    const auto found = data_->damagedBuildings.find(building.hex);
    return found == data_->damagedBuildings.end() ? std::nullopt : std::optional(found->second);
}

int BuildingDestructionInfo::GetBuildingDestructionStage(const Building& building) const {
    const auto points = TryGetDestructionPoints(building);
    if (!points) return 0;
    auto& thresholds = services_.info.Info().buildingDestructionStagesPoints;
    const auto unreached = std::ranges::find_if(thresholds, [&](int threshold) { return *points < threshold; });
    return static_cast<int>(unreached - thresholds.begin());
}

float BuildingDestructionInfo::GetBuildingCondition(const Building& building) const {
    const int stage = GetBuildingDestructionStage(building);
    return stage == 0 ? 1 : 1 - static_cast<float>(stage) / static_cast<float>(DestructionStepCount());
}

Destruction BuildingDestructionInfo::DestructionOf(const Building& building) const {
    return {building, GetBuildingDestructionStage(building), DestructionStepCount(),
            CalculateRepairPriceForBuilding(building)};
}

}  // namespace mapwright
