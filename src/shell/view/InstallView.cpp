#include "shell/view/InstallView.h"

#include "engine/run/Scenes.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/view/MapView.h"

namespace mapwright {

void InstallView(Container& scene) {
    AddStep(scene, Phase::Initialize, "MapView", [](Scene& own) {
        auto& ground = own.root.AddChild("Map");
        ground.place = {.anchorMin = {0, 0}, .anchorMax = {1, 1}, .pivot = {0, 0}};
        ground.catchesTouches = false;
        ground.Add(own.container.Make<MapView>(ground));
    });
}

}  // namespace mapwright
