#include "features/guides/GuideInvoker.h"
#include "features/tutorials/BuildingFinds.h"
#include "features/tutorials/MapLesson.h"
#include "features/tutorials/TransportLesson.h"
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
    BindWindow<SkipTicketDescriptionWindow>(scene, "SkipTicketDescriptionWindow", {.lazy = true});
    BindWindow<TwoResourcesBuildingDescriptionWindow>(scene, "TwoResourcesBuildingDescriptionWindow", {.lazy = true});

    AddGuides(scene, {
                         GUIDE(MainGuideInvoker),
                         GUIDE(MapUpgradeGuideInvoker),
                         GUIDE(X2BoostGuideInvoker),
                         GUIDE(GoalsGuideInvoker),
                         GUIDE(WoodFactoryGuideInvoker),
                         GUIDE(LockGuideInvoker),
                         GUIDE(MapWarehouseGuideInvoker),
                         GUIDE(CameraScaleGuideInvoker),
                         GUIDE(SoftUpgradesGuideInvoker),
                         GUIDE(RocketGuideInvoker),
                         GUIDE(InventoryGuideInvoker),
                         GUIDE(SkipTicketGuideInvoker),
                         GUIDE(TwoResourceBuildingGuideInvoker),
                         GUIDE(RailroadStationGuideInvoker),
                         GUIDE(RailroadGuideInvoker),
                         GUIDE(PortGuideInvoker),
                         GUIDE(BattlePassGuideInvoker),
                         GUIDE(LeaderboardGuideInvoker),
                         GUIDE(DailyRewardsGuideInvoker),
                         GUIDE(LostTreasuresGuideInvoker),
                         GUIDE(LostTreasuresMilestoneGuideInvoker),
                         GUIDE(CtGuideInvoker),
                         GUIDE(HubSummoningGuideInvoker),
                         GUIDE(HubAdvisorBuildingAppointmentGuideInvoker),
                         GUIDE(HubTownHallGuideInvoker),
                         GUIDE(SecretsOfTheSeaGuideInvoker),
                         GUIDE(SecretsOfTheSeaChestGuideInvoker),
                     });
}

}  // namespace mapwright
