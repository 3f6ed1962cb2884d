#include "features/transport/ui/BuildingUiInvoker.h"

#include "features/transport/ui/DragAndDropWindow.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {

BuildingUiInvoker::BuildingUiInvoker(Signals& signals, Navigator& navigator, const RailroadService& railroads) {
    scope_.Add(signals.Get<ClickOnBuildingSignal>().Connect([&](const ClickOnBuildingSignal& signal) {
        auto* building = &signal.building;
        if (building->Type() == BuildingTypes::Port)
            scope_.Start(navigator.Show<PortWindow>(PortWindow::For(building)));
        else if (building->Type() == BuildingTypes::RailroadStation && railroads.IsFeatureActive())
            scope_.Start(navigator.Show<RailroadWindow>(RailroadWindow::For(building)));
    }));
}

}  // namespace mapwright
