#include "features/guides/GuideInvoker.h"
#include "features/transport/TransportCamera.h"
#include "features/transport/ui/DragAndDropWindow.h"
#include "features/tutorials/MapLesson.h"
#include "features/tutorials/TransportLesson.h"
#include "services/core/ids/GuideNames.h"

namespace mapwright {
namespace {

// Returns the goods that the first line to the port brings.
const ResourceStorage* GoodsFor(const Building& port, const ConnectionsService& connections) {
    for (auto& line : connections.AllConnections())
        if (auto& goods = line->from->connectable.outTransfers; line->to == &port)
            return goods.empty() ? nullptr : goods.front();
    return nullptr;
}

Flow<> ExecutePostGuideActions(Navigator& navigator, TransportCamera& ride, const Port& port) {
    co_await navigator.AwaitWindowClose<PortWindow>();
    ride.StartPortBoatFollow(port, 1.5f);
}

// Teaches how to send goods to the port and load the boat. The camera follows the boat once the guide is over and the
// window is closed.
Flow<> PortGuide(Lesson& lesson, MapLesson& map, TransportLesson& steps, PortLessonSite& sites, MapPortService& ports,
                 ConnectionsService& connections, Navigator& navigator, TransportCamera& ride, Scope& scene) {
    const TransportSite site = *sites.chosen;
    auto& port = *ports.Find(*site.stop);
    const auto windows = lesson.LockNavigationStep<PortWindow>();
    const auto protection = co_await map.Protect({port.building.hex, site.closestProductionBuilding->hex});
    const auto camera = lesson.LockCameraMove();
    const auto popups = map.LockPopups();

    co_await steps.MoveCameraToFutureConnection(port.building, *site.closestProductionBuilding);
    if (!co_await steps.ShowConnectHint(*site.closestProductionBuilding, port.building)) co_return;
    const auto held = steps.AddResource(port.building, GoodsFor(port.building, connections));
    co_await steps.ShowTapAndDrag(port.building, TransportAnchors::LAST_EMPTY,
                                  port.storageAdapter.ToSendResource().size() + 1);
    scene.Start(ExecutePostGuideActions(navigator, ride, port));
}

}  // namespace

GuideInvoker PortGuideInvoker() {
    return {.name = PORT_GUIDE,
            .invoker = "PortGuideInvoker",
            .title = "Port Guide",
            .triggers = [](PortLessonSite& sites,
                           MapSectors& sectors) { return Triggers(sectors.SectorUnlocked, sites.Repaired); },
            .isGuideAllowed = [](PortLessonSite& sites) { return sites.Find(); },
            .script = PortGuide};
}

}  // namespace mapwright
