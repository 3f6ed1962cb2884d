#include "shell/overlays/InstallOverlays.h"

#include "services/core/lifecycle/Lifecycle.h"
#include "shell/overlays/MapPointers.h"
#include "shell/overlays/MapSounds.h"
#include "shell/overlays/PopupsController.h"
#include "shell/overlays/SectorLockUI.h"
#include "shell/overlays/WorldSpaceUI.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {
namespace {

// Puts it all into the layers of the interface that lie over the map.
void AddOverlays(Container& scene, UiHierarchyProvider& interface) {
    auto& layer = interface.worldCanvas.AddChild("WorldSpaceUI");
    layer.place = {.anchorMin = {0, 0}, .anchorMax = {1, 1}, .pivot = {0, 0}};
    auto& labels = layer.Add(scene.Make<WorldSpaceUI>(layer));
    interface.sectorLocks.Add(scene.Make<SectorLockUI>(interface.sectorLocks, labels));
    scene.Get<PopupsController>().SetPopup(interface.popups.Add(scene.Make<BuildingPopup>(interface.popups, labels)));
    interface.backHud.Add(scene.Make<MapPointers>(interface.backHud));
}

}  // namespace

void InstallOverlays(Container& scene) {
    scene.Bind<MapSounds>();
    scene.Bind<MapEconomy>();
    scene.Bind<PopupEconomy>();
    scene.Bind<PopupsController>();
    AddStep(scene, Phase::Initialize, "WorldSpaceUI", AddOverlays);
    AddStep(scene, Phase::Initialize, anywhere, Make<MapSounds>);
    AddStep(scene, Phase::LateTick, anywhere, &MapSounds::Tick);
}

}  // namespace mapwright
