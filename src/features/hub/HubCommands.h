#pragma once
#include "features/hub/HubMarket.h"
#include "features/hub/HubMineGeneratorService.h"

namespace mapwright {

class Commands;

// `open_hub` opens the village whatever the sectors, `hub_upgrade Townhall` starts an upgrade and `hub_finish Townhall`
// ends one, `hub_collect` empties the mines and `hub_buy 2` takes an offer of the market by its number. `state` has
// "hub".
void AddHubCommands(Commands& commands, Scope& scene, RuntimeFeaturesComposer& features, HubFeature& hub,
                    HubBuildingService& buildings, HubBuildingUpgradeService& upgrades, HubMineGeneratorService& mines,
                    HubMarket& market);

}  // namespace mapwright
