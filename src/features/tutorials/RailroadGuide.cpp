#include "features/guides/GuideInvoker.h"
#include "features/transport/TransportCamera.h"
#include "features/transport/ui/DragAndDropWindow.h"
#include "features/tutorials/MapLesson.h"
#include "features/tutorials/TransportLesson.h"
#include "services/core/ids/GuideNames.h"
#include "world/connections/ConnectionBlocker.h"

namespace mapwright {
namespace {

// A building that takes the cargo at the other end, and the hexes that must be opened for a line to it.
struct CloseBuildingData {
    const Building* target;
    std::vector<Hex> hexes;
};

const ResourceStorage* CargoOf(const TransportSite& site) {
    auto& generator = site.closestProductionBuilding->generator;
    return generator ? generator->out : nullptr;
}

std::optional<CloseBuildingData> CheckConnectionAvailability(const Map& map, const Buildings& buildings,
                                                             const Building& station, const Building& candidate) {
    CloseBuildingData data{&candidate, {}};
    for (auto [hex, building] : FindConnectionBlockers(map, buildings, hexLayout.HexToPixel(station.hex),
                                                       hexLayout.HexToPixel(candidate.hex))) {
        if (!building) building = buildings.TryGetBuilding(hex);  // it will be in the way once its hex is open
        const bool isInTheWay = building && building != &candidate && building->Type() != BuildingTypes::Village &&
                                map.At(hex).occupant == Occupant::Building;
        if (!map.Find(hex) || map.At(hex).locked || isInTheWay) return std::nullopt;
        if (!map.At(hex).open) data.hexes.push_back(hex);
    }
    return data;
}

// Looks in the sector of the end station for a factory that needs the cargo, then for a city, then for a warehouse or a
// port.
std::optional<CloseBuildingData> GetCloseBuildingData(const Map& map, const Buildings& buildings,
                                                      const TransportSite& site) {
    const auto& station = *site.segment->end->building;
    const auto* cargo = CargoOf(site);
    const std::function<bool(const Building&)> takers[] = {
        [&](const Building& each) {
            return cargo && each.generator && std::ranges::any_of(each.generator->in, [&](auto& input) {
                       return input.storage->Resource() == cargo->Resource();
                   });
        },
        [](const Building& each) { return each.Type() == BuildingTypes::City; },
        [](const Building& each) {
            return each.Type() == BuildingTypes::Warehouse || each.Type() == BuildingTypes::Port;
        }};
    for (auto& takes : takers)
        for (auto& building : buildings.All())
            if (map.At(building.hex).sector == map.At(station.hex).sector && takes(building))
                if (auto data = CheckConnectionAvailability(map, buildings, station, building)) return data;
    return std::nullopt;
}

std::vector<Hex> HexesOf(const TransportSite& site, const std::optional<CloseBuildingData>& taker) {
    std::vector<Hex> hexes;
    for (auto* rail : site.segment->rails) hexes.push_back(rail->building->hex);
    hexes.insert(hexes.end(), {site.stop->hex, site.segment->end->building->hex, site.closestProductionBuilding->hex});
    if (taker) hexes.push_back(taker->target->hex);
    return hexes;
}

// Teaches how to send goods to the station and load the train, then rides along and continues with a line from the
// other station.
Flow<> RailroadGuide(Lesson& lesson, MapLesson& mapLesson, TransportLesson& steps, RailroadLessonSite& sites, Map& map,
                     Buildings& buildings, TransportCamera& ride, GameStateDataLayer& state) {
    const TransportSite site = *sites.chosen;
    auto &start = *site.stop, &end = *site.segment->end->building;
    const auto windows = lesson.LockNavigationStep<RailroadWindow>();
    const auto protection = co_await mapLesson.Protect(HexesOf(site, GetCloseBuildingData(map, buildings, site)));
    const auto popups = mapLesson.LockPopups();
    {
        const auto camera = lesson.LockCameraMove();
        co_await steps.MoveCameraToFutureConnection(start, *site.closestProductionBuilding);
        if (!co_await steps.ShowConnectHint(*site.closestProductionBuilding, start)) co_return;
        const auto held = steps.AddResource(start, CargoOf(site));
        co_await steps.ShowTapAndDrag(start, TransportAnchors::FIRST_EMPTY, 1);
        co_await lesson.WaitUntilRead<RailroadWindow>();
    }
    const auto interface = lesson.LockUiStep();
    const auto input = lesson.LockMapInput(MapUserInput::nowhere);  // a window that opened now couldn't be closed
    co_await ride.StartRailroadTrainFollow(*site.segment->start, 0);

    const auto camera = lesson.LockCameraMove();
    const auto taker = GetCloseBuildingData(map, buildings, site);
    if (!taker) co_return;
    mapLesson.GiveHexes(state->isGuideRailroadGuideGold, map.At(end.hex).sector, map.OpenCount(),
                        static_cast<int>(taker->hexes.size()));
    co_await steps.MoveCameraToFutureConnection(end, *taker->target);
    const auto still = lesson.LockUiStep();  // the end of the camera move's own lock unlocked everything
    lesson.nextStep = 1;
    for (Hex hex : taker->hexes) co_await lesson.OpenHex(hex);
    co_await steps.ShowConnectHint(end, *taker->target);
}

Triggers Subscribe(RailroadLessonSite& sites, Map& map, DragCamera& camera) {
    sites.MeasureScreen(camera);
    return Triggers(map.Opened, sites.Repaired);
}

}  // namespace

GuideInvoker RailroadGuideInvoker() {
    return {.name = RAILROAD_GUIDE,
            .invoker = "RailroadGuideInvoker",
            .title = "RailroadGuide",
            .triggers = Subscribe,
            .isGuideAllowed = [](RailroadLessonSite& sites) { return sites.Find(); },
            .script = RailroadGuide};
}

}  // namespace mapwright
