#include "features/tutorials/BuildingFinds.h"
#include "features/tutorials/MapLesson.h"
#include "features/tutorials/TransportLesson.h"
#include "features/tutorials/Tutorials.h"
#include "features/tutorials/ui/DescriptionWindows.h"
#include "shell/ui/WindowTable.h"

namespace mapwright {

void InstallTutorials(Container& scene) {
    scene.Bind<MapLesson>();
    scene.Bind<TransportLesson>();
    scene.Bind<RailroadLessonSite>();
    scene.Bind<PortLessonSite>();
    scene.Bind<StationFinds>();
    scene.Bind<TwoResourceBuildingFinds>();
    BindWindow<SkipTicketDescriptionWindow>(scene, {.lazy = true});
    BindWindow<TwoResourcesBuildingDescriptionWindow>(scene, {.lazy = true});

    for (auto* row : {MainGuideInvoker,
                      MapUpgradeGuideInvoker,
                      X2BoostGuideInvoker,
                      GoalsGuideInvoker,
                      WoodFactoryGuideInvoker,
                      LockGuideInvoker,
                      MapWarehouseGuideInvoker,
                      CameraScaleGuideInvoker,
                      SoftUpgradesGuideInvoker,
                      RocketGuideInvoker,
                      InventoryGuideInvoker,
                      SkipTicketGuideInvoker,
                      TwoResourceBuildingGuideInvoker,
                      RailroadStationGuideInvoker,
                      RailroadGuideInvoker,
                      PortGuideInvoker,
                      BattlePassGuideInvoker,
                      LeaderboardGuideInvoker,
                      DailyRewardsGuideInvoker,
                      LostTreasuresGuideInvoker,
                      LostTreasuresMilestoneGuideInvoker,
                      CtGuideInvoker,
                      HubSummoningGuideInvoker,
                      HubAdvisorBuildingAppointmentGuideInvoker,
                      HubTownHallGuideInvoker,
                      SecretsOfTheSeaGuideInvoker,
                      SecretsOfTheSeaChestGuideInvoker})
        AddGuide(scene, row());
}

}  // namespace mapwright
