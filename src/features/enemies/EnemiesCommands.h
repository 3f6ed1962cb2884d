#pragma once
#include "engine/flow/Commands.h"
#include "features/enemies/MapEnemiesFeature.h"

namespace mapwright {

// Adds `damage Q R POINTS`, `repair Q R`, and "enemies" in `state`.
void AddEnemiesCommands(Commands& commands, Scope& scope, RuntimeFeaturesComposer& features, Buildings& buildings,
                        BuildingDestructionInfo& destruction, Raids& raids, VillageDefenderController& defenders);

}  // namespace mapwright
