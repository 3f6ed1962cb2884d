#include "shell/view/InstallView.h"

#include "services/core/lifecycle/Lifecycle.h"
#include "shell/view/ConnectionsView.h"
#include "shell/view/MapAttention.h"
#include "shell/view/MapView.h"
#include "shell/view/Shallows.h"

namespace mapwright {

void InstallView(Container& scene) {
    scene.Bind<Scenery>();
    scene.Bind<Shallows>().As<IMapLayer>();
    scene.Bind<MapView>();
    scene.Bind<MapAttention>();
    scene.Bind<ConnectionsView>().As<IMapLayer>();
    scene.Bind<MapEffects>().As<IMapLayer>();
    AddStep(scene, Phase::Initialize, "MapView", Make<MapView>);
    // Not earlier, because this creates the layers, and no feature may be created before its own step.
    AddStep(scene, Phase::StartLogic, anywhere, [&scene](MapView& view) { view.SetLayers(scene.GetAll<IMapLayer>()); });
}

}  // namespace mapwright
