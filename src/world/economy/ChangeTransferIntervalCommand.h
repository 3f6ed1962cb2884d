#pragma once
#include "world/economy/Buildings.h"

namespace mapwright {

// How often buildings may send goods along their lines. The speed booster lets all of them send faster, soft upgrades
// the warehouses.

// For when one of these has changed.
void ChangeTransferIntervals(Buildings& buildings, const EconomyBonuses& bonuses);

// A tutorial holds a building to an interval, whatever else changes, and lets it go again.
void AddCustomTransferInterval(Building& building, float seconds);
void RemoveCustomTransferInterval(Building& building, const EconomyBonuses& bonuses);

}  // namespace mapwright
