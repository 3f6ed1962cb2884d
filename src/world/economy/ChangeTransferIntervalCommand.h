#pragma once
#include "world/economy/Buildings.h"

namespace mapwright {

// How often buildings may send goods along their lines. The speed booster shortens the interval for all of them, soft
// upgrades only for warehouses.

// Call this when the speed booster or the soft upgrades have changed.
void ChangeTransferIntervals(Buildings& buildings, const EconomyBonuses& bonuses);

// Lets a tutorial fix a building's interval, whatever else changes, and release it again.
void AddCustomTransferInterval(Building& building, float seconds);
void RemoveCustomTransferInterval(Building& building, const EconomyBonuses& bonuses);

}  // namespace mapwright
