#include "features/transport/InstallTransport.h"

#include "engine/data/AuthoredFile.h"
#include "features/transport/TransportCamera.h"
#include "features/transport/TransportCommands.h"
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

void InstallTransportRules(Container& scene) {
    scene.BindResultOf([](Container& services) {
        return ReadAuthoredFile<RailroadSettings>(services.Get<Files>(), "Assets/Settings/Railroad.json", "Railroads");
    });
    scene.Bind<TrainCargoHandler>();
    scene.Bind<RailroadService>();
    scene.Bind<MapPortService>();
    scene.Bind<Transport>();

    AddStep(scene, Phase::Initialize, "RailroadService", [](CoreFeaturesComposer& core, RailroadService& railroads) {
        core.ActivateFeature(railroads, [&] { return railroads.IsFeatureActive(); });
    });
    AddStep(scene, Phase::Initialize, "MapComposer.PostInitialize", &MapPortService::Initialize);
    AddStep(scene, Phase::StartLogic, anywhere, AddTransportCommands);
    AddStep(scene, Phase::Tick, "MapComposer", &RailroadService::Tick);
    AddStep(scene, Phase::Tick, "MapComposer", &MapPortService::Tick);
}

// Installs railroads and ports, and the camera that follows their trains and boats.
void InstallTransport(Container& scene) {
    InstallTransportRules(scene);
    scene.Bind<TransportCamera>();
    AddStep(scene, Phase::Initialize, anywhere, Make<TransportCamera>);
}

}  // namespace mapwright
