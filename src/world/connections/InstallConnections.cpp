#include "world/connections/InstallConnections.h"

#include "engine/flow/Commands.h"
#include "engine/nodes/Stage.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "world/connections/MapConnectionInput.h"
#include "world/connections/MapInputHandlers.h"

namespace mapwright {
namespace {

void FitCameraToScreen(DragCamera& camera, Stage& stage) { camera.SetScreen(stage.Size()); }

void MoveCamera(DragCamera& camera, Stage& stage) {
    FitCameraToScreen(camera, stage);
    camera.Tick();
}

// Commands with which scripts and testers use the map: "tap hex 3 4", "look 3 4".
void AddCameraCommands(DragCamera& camera, Commands& commands, Scope& scope) {
    scope.Add(commands.AddPlaces("hex", [&camera](Vec2 hex) {
        return camera.MainCamera().WorldToScreen(hexLayout.HexToPixel3({hex.x, hex.y})).point;
    }));
    scope.Add(commands.Add("look", "Q R", [&camera](int q, int r) { camera.MoveCameraToHex(Hex(q, r)); }));
    scope.Add(commands.Add("zoom", "SIZE", [&camera](float size) { camera.SetCameraSize(size); }));
}

}  // namespace

void InstallConnections(Container& scene) {
    scene.Bind<ConnectionsService>();
    AddStep(scene, Phase::Tick, "ConnectionsService", &ConnectionsService::Tick);
}

void InstallMapInput(Container& scene) {
    scene.Bind<DragCamera>();
    scene.Bind<MapUserInput>();
    scene.Bind<MapConnectionInput>();
    BindMapInputHandlers(scene);
    AddStep(scene, Phase::Initialize, "MapInputComposer", &MapConnectionInput::CheckConnections);
    AddStep(scene, Phase::Initialize, "MapInputComposer", Make<MapInputHandlers>);
    AddStep(scene, Phase::Initialize, "DragCamera", FitCameraToScreen);  // before anyone asks for its sizes
    AddStep(scene, Phase::StartLogic, anywhere, AddCameraCommands);
    AddStep(scene, Phase::Tick, "MapInputComposer", &MapConnectionInput::Tick);
    AddStep(scene, Phase::LateTick, "DragCamera", MoveCamera);
}

}  // namespace mapwright
