#include "shell/overlays/InstallOverlays.h"

#include "services/core/lifecycle/Lifecycle.h"
#include "services/wrapper/LocalizationManager.h"
#include "shell/overlays/BuildingLabels.h"
#include "shell/overlays/MapPointers.h"
#include "shell/overlays/MapSounds.h"
#include "shell/overlays/PopupsController.h"
#include "shell/overlays/ProgressSigns.h"
#include "shell/overlays/QuestButtons.h"
#include "shell/overlays/SectorLockUI.h"
#include "shell/overlays/TilesPricesUI.h"
#include "shell/overlays/WorldSpaceUI.h"

namespace mapwright {
namespace {

// Late, so that no feature is made before its place, and each may ask for those that show it.
void TakeGuests(WorldSpaceUI& worldSpace, BuildingPopup& popup, MapPointers& pointers, Container& scene) {
    worldSpace.SetSources(scene.GetAll<ILabelSource>());
    popup.SetSections(scene.GetAll<IPopupSection>());
    pointers.SetSources(scene.GetAll<IEdgeSignSource>());
}

// These join texts and numbers themselves.
void FollowLanguage(LocalizationManager& texts, BuildingPopup& popup, SectorLockUI& locks, Scope& scope) {
    scope.Add(texts.LanguageChanged.Connect([&] {
        popup.Redraw();
        locks.Redraw();
    }));
}

}  // namespace

void InstallOverlays(Container& scene) {
    scene.Bind<MapEconomy>();
    scene.Bind<LabelPainter>();
    scene.Bind<WorldSpaceUI>();
    scene.Bind<TilesPricesUI>().As<ILabelSource>();
    scene.Bind<BuildingLabels>().As<ILabelSource>();
    scene.Bind<SectorLockUI>();
    scene.Bind<PopupEconomy>();
    scene.Bind<BuildingPopup>();
    scene.Bind<QuestButtons>().As<IPopupSection>();
    scene.Bind<PopupsController>();
    scene.Bind<MapPointers>();
    scene.Bind<ProgressSigns>().As<IEdgeSignSource>();
    scene.Bind<MapSounds>();

    AddStep(scene, Phase::Initialize, "WorldSpaceUI", Make<WorldSpaceUI>);
    AddStep(scene, Phase::Initialize, "TilesPricesUI", Make<TilesPricesUI>);
    AddStep(scene, Phase::Initialize, "PopupsController", Make<PopupsController>);
    AddStep(scene, Phase::Initialize, "PointerService", Make<MapPointers>);
    AddStep(scene, Phase::Initialize, anywhere, Make<MapSounds>);
    AddStep(scene, Phase::StartLogic, anywhere, TakeGuests);
    AddStep(scene, Phase::StartLogic, anywhere, FollowLanguage);
    AddStep(scene, Phase::LateTick, "WorldSpaceUI", &BuildingPopup::Tick);
    AddStep(scene, Phase::LateTick, "MapSectors", &SectorLockUI::Tick);
    AddStep(scene, Phase::LateTick, "PointerService", &MapPointers::Tick);
    AddStep(scene, Phase::LateTick, anywhere, &MapSounds::Tick);
}

}  // namespace mapwright
