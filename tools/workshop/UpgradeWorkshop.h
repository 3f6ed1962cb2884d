#pragma once
#include <string>

namespace mapwright {

// The text of a level's file of soft upgrades, an item a line. The level is played once without any, and each upgrade
// is priced in minutes of what the player earns in the sector where it begins to matter.
std::string PlanSoftUpgrades(const std::string& levelName);

}  // namespace mapwright
