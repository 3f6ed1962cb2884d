#include "features/enemies/BuildingDestructionInfo.h"

#include <algorithm>

#include "services/persistence/SaveService.h"
#include "world/economy/Buildings.h"
#include "world/economy/GpmService.h"
#include "world/economy/WalletService.h"

namespace mapwright {

BuildingDestructionInfo::BuildingDestructionInfo(MapEnemiesUserDataProvider& userData,
                                                 const MapEnemiesInfoProvider& info, const Map& map,
                                                 Buildings& buildings, const GpmService& gpm, WalletService& wallet,
                                                 SaveService& saves)
    : data_(userData.data), info_(info), map_(map), buildings_(buildings), gpm_(gpm), wallet_(wallet), saves_(saves) {}

void BuildingDestructionInfo::Initialize() {
    for (auto [hex, points] : std::exchange(data_->damagedBuildings, {})) {
        auto* building = buildings_.TryGetBuilding(hex);
        if (building && IsProducer(building->Type()) && map_.At(hex).open) AddDamage(*building, points);
    }
}

void BuildingDestructionInfo::TryDamageBuilding(Building& building, int points) {
    if (std::ranges::count(ignoredBuildings_, &building) > 0) return;
    const int stage = GetBuildingDestructionStage(building);
    AddDamage(building, points);
    if (GetBuildingDestructionStage(building) != stage) saves_.Commit();
}

void BuildingDestructionInfo::AddDamage(Building& building, int points) {
    int& total = data_->damagedBuildings[building.hex];
    total = static_cast<int>(std::clamp<Amount>(Amount{total} + points, 0, countable.most));
    data_->cachedGpmForBuilding[building.hex] = gpm_.Gpm();
    if (IsBuildingDamaged(building)) Buildings::Damage(building);
    BuildingDamaged.Raise(building);
}

void BuildingDestructionInfo::EndBuildingIgnore(const Building& building) {
    if (auto found = std::ranges::find(ignoredBuildings_, &building); found != ignoredBuildings_.end())
        ignoredBuildings_.erase(found);
}

Refusal BuildingDestructionInfo::CheckRepair(const Building& building) const {
    if (!TryGetDestructionPoints(building)) return Refusal::NotAvailable;
    return wallet_.Check({wallet_.Coin().Resource(), CalculateRepairPriceForBuilding(building)});
}

Refusal BuildingDestructionInfo::TryRepairBuilding(Building& building) {
    const auto check = CheckRepair(building);
    if (check.IsRefused()) return check;
    const auto before = DestructionOf(building);
    data_->damagedBuildings.erase(building.hex);
    // No goal and no report counts a repair as money spent, so it goes past the wallet's signals.
    if (before.repairPrice > 0) wallet_.Coin().Remove(before.repairPrice);
    Buildings::Repair(building);
    Repaired.Raise(before);
    saves_.Commit();
    return check;
}

Amount BuildingDestructionInfo::CalculateRepairPriceForBuilding(const Building& building) const {
    const auto cached = data_->cachedGpmForBuilding.find(building.hex);
    const float gpm = cached == data_->cachedGpmForBuilding.end() ? 0 : static_cast<float>(cached->second);
    const auto stage = static_cast<float>(GetBuildingDestructionStage(building));
    return RoundHalfEven(info_.Info().buildingRepairPrice * stage + gpm * info_.Info().gpmIncrementCoefficient);
}

std::optional<int> BuildingDestructionInfo::TryGetDestructionPoints(const Building& building) const {
    const auto found = data_->damagedBuildings.find(building.hex);
    return found == data_->damagedBuildings.end() ? std::nullopt : std::optional(found->second);
}

int BuildingDestructionInfo::GetBuildingDestructionStage(const Building& building) const {
    const auto points = TryGetDestructionPoints(building);
    if (!points) return 0;
    auto& thresholds = info_.Info().buildingDestructionStagesPoints;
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
