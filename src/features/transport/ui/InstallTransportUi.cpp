#include "engine/data/AuthoredFile.h"
#include "engine/widgets/Layouts.h"
#include "features/transport/ui/BuildingUiInvoker.h"
#include "features/transport/ui/CargoLabels.h"
#include "features/transport/ui/DragAndDropWindow.h"
#include "features/transport/ui/PortView.h"
#include "features/transport/ui/RailroadStationGuideWindow.h"
#include "features/transport/ui/StopLabels.h"
#include "features/transport/ui/TrackView.h"
#include "features/transport/ui/TrainView.h"
#include "features/transport/ui/TransportSounds.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/WindowTable.h"

namespace mapwright {

// Installs what the player sees and hears of railroads and ports, and their windows.
void InstallTransportUi(Container& scene) {
    scene.BindResultOf([](Container& services) {
        return ReadAuthoredFile<MapPortSettings>(services.Get<Files>(), "Assets/Settings/Ports.json", "Ports");
    });
    scene.Get<Layouts>().Register<DraggableGoods>();
    scene.Bind<TrackView>().As<IMapLayer>();
    scene.Bind<TrainView>().As<IMapLayer>();
    scene.Bind<PortView>().As<IMapLayer>();
    scene.Bind<StopLabels>().As<ILabelSource>();
    scene.Bind<CargoLabels>().As<ILabelSource>();
    scene.Bind<TransportSounds>();
    scene.Bind<BuildingUiInvoker>();
    BindWindow<RailroadWindow>(scene, "RailroadWindow", {.lazy = true});
    BindWindow<PortWindow>(scene, "PortWindow", {.lazy = true});
    BindWindow<RailroadStationGuideWindow>(scene, "RailroadStationGuideWindow", {.lazy = true});

    AddStep(scene, Phase::Initialize, "BuildingUiInvoker", Make<BuildingUiInvoker>);
    AddStep(scene, Phase::StartLogic, anywhere, &StopLabels::StartLogic);
    AddStep(scene, Phase::LateTick, anywhere, &TrainView::Tick);
    AddStep(scene, Phase::LateTick, anywhere, &PortView::Tick);
    AddStep(scene, Phase::LateTick, anywhere, &TransportSounds::Tick);
}

}  // namespace mapwright
