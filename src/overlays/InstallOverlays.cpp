#include "overlays/InstallOverlays.h"

#include "overlays/MapSounds.h"
#include "overlays/PopupsController.h"
#include "overlays/SectorLockUI.h"
#include "overlays/WorldSpaceUI.h"

namespace mapwright {

void InstallOverlays(Container& scene) {
    scene.Bind<MapSounds>();
    scene.Bind<MapEconomy>();
    scene.Bind<PopupEconomy>();
    scene.Bind<PopupsController>();
}

void AddOverlays(Node& root, Container& scene) {
    auto addLayer = [&](std::string_view name) -> Node& {
        auto& layer = root.AddChild(name);
        layer.place = {.anchorMin = {0, 0}, .anchorMax = {1, 1}, .pivot = {0, 0}};
        return layer;
    };
    auto& labels = addLayer("WorldSpaceUI");
    labels.Add(scene.Make<WorldSpaceUI>(labels));
    auto& locks = addLayer("SectorLocks");
    locks.Add(scene.Make<SectorLockUI>(locks, *labels.TryGet<WorldSpaceUI>()));
    auto& popups = addLayer("BuildingPopups");
    popups.Add(scene.Make<BuildingPopup>(popups, *labels.TryGet<WorldSpaceUI>()));
    scene.Get<PopupsController>().SetPopup(*popups.TryGet<BuildingPopup>());
}

}  // namespace mapwright
