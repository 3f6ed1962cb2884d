#pragma once
#include "features/guides/GuideInvoker.h"
#include "services/core/lifecycle/Features.h"

namespace mapwright {

// Goes on when the event has ended, with which its lesson ends too.
template <class Event>
Flow<> EndOfFeature(RuntimeFeaturesComposer& features) {
    while (features.IsFeatureActive<Event>()) co_await features.FeatureDisable.Next();
}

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
