#include "features/enemies/InstallEnemies.h"

#include "engine/data/AuthoredFile.h"
#include "features/enemies/EnemiesCommands.h"
#include "features/enemies/MapEnemiesAnalytics.h"
#include "features/enemies/ui/BuildingFireProvider.h"
#include "features/enemies/ui/CityDefenderSection.h"
#include "features/enemies/ui/EnemiesSounds.h"
#include "features/enemies/ui/RaidView.h"
#include "features/enemies/ui/RepairBuildingPopup.h"
#include "features/enemies/ui/StepProgressBarProvider.h"
#include "features/enemies/ui/VillageRewardWindow.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/overlays/PointerService.h"
#include "shell/ui/Hud.h"
#include "shell/ui/WindowKit.h"
#include "world/connections/DragCamera.h"
#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

// An island's first raid doesn't attack until the player can see its target. Players recognise later raids by their
// horn.
void ShowFirstRaid(Raids& raids, const MapEnemiesUserDataProvider& userData, const DragCamera& camera,
                   const Navigator& navigator, const Hud& hud) {
    raids.mayAttack = [&](const MapEnemyGang& gang) {
        const bool hasAnythingBeenHit = !userData.data->cachedGpmForBuilding.empty();
        if (hasAnythingBeenHit) return true;
        auto& view = camera.MainCamera();
        const Vec2 place = view.WorldToScreen(hexLayout.HexToPixel3(gang.targetBuilding.hex)).point;
        return !navigator.IsAnyWindowOpened() && PointerService::SightOf(hud, view.screen).Contains(place);
    };
}

}  // namespace

void InstallEnemiesRules(Container& scene) {
    scene.BindResultOf([](Container& services) {
        return ReadAuthoredFile<MapEnemySettings>(services.Get<Files>(), "Assets/Settings/Enemies.json", "Enemies");
    });
    scene.Bind<MapEnemiesUserDataProvider>();
    scene.Bind<MapEnemiesInfoProvider>();
    scene.Bind<BuildingDestructionInfo>();
    scene.Bind<CityDefenderInfo>();
    scene.Bind<PathSplineGenerator>();
    scene.Bind<VillageDefenderController>();
    scene.Bind<Raids>();
    scene.Bind<VillageRewardGivers>();
    scene.Bind<MapEnemiesFeature>();

    AddStep(scene, Phase::Initialize, "Villages", [](MapEnemiesFeature& enemies) {
        enemies.CanBeEnabled() ? enemies.TryRemoveAlreadyOpenedVillages() : enemies.RemoveAllVillagesFromMap();
    });
    AddStep(scene, Phase::Initialize, "MapEnemiesFeature",
            [](RuntimeFeaturesComposer& features, MapEnemiesFeature& enemies) {
                if (enemies.CanBeEnabled()) features.ActivateFeature(enemies);
            });
    AddStep(scene, Phase::StartLogic, anywhere, AddEnemiesCommands);
}

// Installs the villages of nomads, their raids, the cities' defenders and the repair of burnt buildings.
void InstallEnemies(Container& scene) {
    InstallEnemiesRules(scene);
    scene.Bind<MapEnemiesAnalytics>();
    scene.Bind<RaidView>().As<IMapLayer>();
    scene.Bind<BuildingFireProvider>().As<IMapLayer, IBuildingLabelChanger, IEdgeSignSource>();
    scene.Bind<EnemiesSounds>();
    scene.Bind<RepairBuildingPopup>().As<IPopupSection>();
    scene.Bind<CityDefenderSection>().As<IPopupSection>();
    scene.Bind<VillageRewardInvoker>();
    scene.Get<Layouts>().Register<StepProgressBarProvider>();
    BindWindow<VillageRewardWindow>(scene, "VillageRewardWindow", {.lazy = true});

    AddStep(scene, Phase::Initialize, anywhere, Make<MapEnemiesAnalytics>);
    AddStep(scene, Phase::Initialize, anywhere, Make<VillageRewardInvoker>);
    AddStep(scene, Phase::Initialize, anywhere, ShowFirstRaid);
    AddStep(scene, Phase::LateTick, anywhere, &EnemiesSounds::Tick);
}

}  // namespace mapwright
