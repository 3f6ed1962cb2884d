#pragma once
#include "features/guides/GuideInvoker.h"

namespace mapwright {

// The rows of the guides, each written beside its script.
GuideInvoker MainGuideInvoker();
GuideInvoker MapUpgradeGuideInvoker();
GuideInvoker X2BoostGuideInvoker();
GuideInvoker GoalsGuideInvoker();
GuideInvoker WoodFactoryGuideInvoker();
GuideInvoker LockGuideInvoker();
GuideInvoker MapWarehouseGuideInvoker();
GuideInvoker CameraScaleGuideInvoker();
GuideInvoker SoftUpgradesGuideInvoker();
GuideInvoker RocketGuideInvoker();
GuideInvoker InventoryGuideInvoker();
GuideInvoker SkipTicketGuideInvoker();
GuideInvoker TwoResourceBuildingGuideInvoker();
GuideInvoker RailroadStationGuideInvoker();
GuideInvoker RailroadGuideInvoker();
GuideInvoker PortGuideInvoker();
GuideInvoker BattlePassGuideInvoker();
GuideInvoker LeaderboardGuideInvoker();
GuideInvoker DailyRewardsGuideInvoker();
GuideInvoker LostTreasuresGuideInvoker();
GuideInvoker LostTreasuresMilestoneGuideInvoker();
GuideInvoker CtGuideInvoker();
GuideInvoker HubSummoningGuideInvoker();
GuideInvoker HubAdvisorBuildingAppointmentGuideInvoker();
GuideInvoker HubTownHallGuideInvoker();
GuideInvoker SecretsOfTheSeaGuideInvoker();
GuideInvoker SecretsOfTheSeaChestGuideInvoker();
GuideInvoker RoyalMachineGuideInvoker();

// In the scene of the territory event.
GuideInvoker CtSoftUpgradeGuideInvoker();

}  // namespace mapwright
