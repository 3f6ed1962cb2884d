#include "shell/overlays/InstallOverlays.h"

#include "services/core/lifecycle/Lifecycle.h"
#include "services/wrapper/LocalizationManager.h"
#include "shell/overlays/BuildingLabels.h"
#include "shell/overlays/CommonEdgeSigns.h"
#include "shell/overlays/GoalWorldSpaceUI.h"
#include "shell/overlays/MapSounds.h"
#include "shell/overlays/PointerService.h"
#include "shell/overlays/PopupsController.h"
#include "shell/overlays/QuestPopup.h"
#include "shell/overlays/QuestWorldSpaceUI.h"
#include "shell/overlays/SectorLockUI.h"
#include "shell/overlays/TilesPricesUI.h"
#include "shell/overlays/WorldSpaceUI.h"

namespace mapwright {
namespace {

// Runs late, so that no feature is created before its own step, and features can ask for the services that show them.
void CollectSources(WorldSpaceUI& worldSpace, TilesPricesUI& prices, BuildingPopup& popup, PointerService& pointers,
                    Container& scene) {
    auto labels = scene.GetAll<ILabelSource>();
    std::ranges::stable_partition(labels, [&](auto* each) { return each != &prices; });  // prices are drawn on top
    worldSpace.SetSources(std::move(labels));
    popup.SetSections(scene.GetAll<IPopupSection>());
    pointers.SetSources(scene.GetAll<IEdgeSignSource>());
}

// The popup and the sector locks combine texts and numbers themselves, so a new language means redrawing them.
void FollowLanguage(LocalizationManager& texts, BuildingPopup& popup, SectorLockUI& locks, Scope& scope) {
    scope.Add(texts.LanguageChanged.Connect([&] {
        popup.Redraw();
        locks.Redraw();
    }));
}

// A finger that lands on the moving map stops it, and presses no sign or panel that passes below.
void LetFingersCatchMap(UiHierarchyProvider& interface, const DragCamera& camera) {
    interface.worldCanvas.catchesTouches = interface.sectorLocks.catchesTouches = !camera.IsMoving();
}

}  // namespace

void InstallOverlays(Container& scene) {
    scene.Bind<MapEconomy>();
    scene.Bind<LabelPainter>();
    scene.Bind<WorldSpaceUI>();
    scene.Bind<TilesPricesUI>().As<ILabelSource>();
    scene.Bind<BuildingLabels>().As<ILabelSource>();
    scene.Bind<QuestWorldSpaceUI>().As<ILabelSource>();
    scene.Bind<GoalWorldSpaceUI>().As<ILabelSource>();
    scene.Bind<SectorLockUI>();
    scene.Bind<PopupEconomy>();
    scene.Bind<BuildingPopup>();
    scene.Bind<QuestPopup>().As<IPopupSection>();
    scene.Bind<PopupsController>();
    scene.Bind<PointerService>();
    scene.Bind<CommonEdgeSigns>().As<IEdgeSignSource>();
    scene.Bind<MapSounds>();

    AddStep(scene, Phase::Initialize, "WorldSpaceUI", Make<WorldSpaceUI>);
    AddStep(scene, Phase::Initialize, "TilesPricesUI", Make<TilesPricesUI>);
    AddStep(scene, Phase::Initialize, "PopupsController", Make<PopupsController>);
    AddStep(scene, Phase::Initialize, "PointerService", Make<PointerService>);
    AddStep(scene, Phase::Initialize, anywhere, Make<MapSounds>);
    AddStep(scene, Phase::StartLogic, anywhere, CollectSources);
    AddStep(scene, Phase::StartLogic, anywhere, FollowLanguage);
    AddStep(scene, Phase::LateTick, "WorldSpaceUI", LetFingersCatchMap);
    AddStep(scene, Phase::LateTick, "WorldSpaceUI", &BuildingPopup::Tick);
    AddStep(scene, Phase::LateTick, "MapSectors", &SectorLockUI::Tick);
    AddStep(scene, Phase::LateTick, "PointerService", &PointerService::Tick);
    AddStep(scene, Phase::LateTick, anywhere, &MapSounds::Tick);
}

}  // namespace mapwright
