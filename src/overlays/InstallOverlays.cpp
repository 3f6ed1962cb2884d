#include "overlays/InstallOverlays.h"

#include "overlays/MapSounds.h"
#include "overlays/WorldSpaceUI.h"

namespace mapwright {

void InstallOverlays(Container& scene) {
    scene.Bind<MapSounds>();
    scene.Bind<MapEconomy>();
}

void AddOverlays(Node& root, Container& scene) {
    auto& labels = root.AddChild("WorldSpaceUI");
    labels.place = {.anchorMin = {0, 0}, .anchorMax = {1, 1}, .pivot = {0, 0}};
    labels.catchesTouches = false;
    labels.Add(scene.Make<WorldSpaceUI>(labels));
}

}  // namespace mapwright
