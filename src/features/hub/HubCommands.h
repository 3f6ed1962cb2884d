#pragma once
#include "features/hub/HubMarket.h"
#include "features/hub/HubMineGeneratorService.h"

namespace mapwright {

class Commands;

// Adds commands: `open_hub` opens the village regardless of sectors, `hub_upgrade Townhall` starts an upgrade and
// `hub_finish Townhall` ends one, `hub_collect` empties the mines and `hub_buy 2` buys an offer of the market by its
// number. Also adds "hub" to `state`.
void AddHubCommands(Commands& commands, Scope& scene, RuntimeFeaturesComposer& features, HubFeature& hub,
                    HubBuildingService& buildings, HubBuildingUpgradeService& upgrades, HubMineGeneratorService& mines,
                    HubMarket& market);

}  // namespace mapwright
