#include "world/economy/ChangeTransferIntervalCommand.h"

namespace mapwright {
namespace {

float StandardInterval(const Building& building, const EconomyBonuses& bonuses) {
    float interval = bonuses.speedBoost > 0 ? 0.25f / bonuses.speedBoost : 0.25f;
    return building.kind->isWarehouse ? interval * (1 - bonuses.warehouseTransferInterval) : interval;
}

}  // namespace

void ChangeTransferIntervals(Buildings& buildings, const EconomyBonuses& bonuses) {
    for (auto& building : buildings.All())
        if (!building.connectable.customTransferInterval && (building.kind->isWarehouse || building.generator))
            building.connectable.transferInterval = StandardInterval(building, bonuses);
}

void AddCustomTransferInterval(Building& building, float seconds) {
    building.connectable.customTransferInterval = building.connectable.transferInterval = seconds;
}

void RemoveCustomTransferInterval(Building& building, const EconomyBonuses& bonuses) {
    if (!building.connectable.customTransferInterval) return;
    building.connectable.customTransferInterval.reset();
    building.connectable.transferInterval = StandardInterval(building, bonuses);
}

}  // namespace mapwright
