// What 12 trains with 5 carts each, and 6 boats, cost per frame, all on one screen: their movement, their drawings with
// smoke and wake, and their labels, up to the list that the renderer gets.
#include <benchmark/benchmark.h>

#include "CountedAllocations.h"
#include "HeadlessApplication.h"
#include "SmallLevel.h"
#include "app/StartGame.h"
#include "features/guides/OnlyGuides.h"
#include "features/transport/ui/CargoLabels.h"
#include "features/transport/ui/PortView.h"
#include "features/transport/ui/StopLabels.h"
#include "features/transport/ui/TrackView.h"
#include "features/transport/ui/TrainView.h"
#include "shell/overlays/WorldSpaceUI.h"

namespace mapwright {
namespace {

constexpr const char* goods[] = {"logs", "boards", "wheat", "flour", "bread"};

struct BusyLines : SmallLevel {
    BusyLines() {
        std::vector<ResourceType> kinds;
        for (auto* name : goods)
            kinds.push_back({.guid = name, .icon = fmt::format("Assets/Pictures/Resources/{}.svg", name)});
        settings.mapResources = ResourcesSettings{kinds};
        sectorPrices = R"([{}, {"sectorOpenPrice": 1}, {"sectorOpenPrice": 1}, {"sectorOpenPrice": 1}])";
        map.tiles = {{{0, 0}, true, 1}};
        for (Hex hex : Hex::Spiral({}, 8)) map.tiles.push_back({{hex.q, hex.r}, true, 1});
        for (int radius : {7, 8}) LayLoop(radius);
        for (int sector : {2, 3, 4}) PlacePorts(sector);

        StartGame(application, {.gameplay = {[this](Container& services) { Install(services); }, OnlyGuides({})}});
        if (!ReachMap(application)) throw std::runtime_error("The map doesn't start");
        scene = &application.scenes.Active()->container;
        for (int sector : {2, 3, 4})
            if (scene->Get<TryUnlockSectorCommand>().TryUnlockSector(sector, UnlockMode::Force).IsRefused())
                throw std::runtime_error("A sector stays locked");
        SendGoodsRoundAndRound();
        application.input.Press(0, {540, 100});  // ends the camera's ride
        application.loop.Run(200);
    }

    void LayLoop(int radius) {
        for (int i = 0; Hex hex : Hex::Ring({}, radius)) {
            Place(i % radius == 0 ? "Station" : "Track", hex);
            map.railroadData.push_back({{hex.q, hex.r}, radius, 0, i++ == 0, 6, true});
        }
    }
    void PlacePorts(int sector) {
        const Hex from(-2, 2 * sector - 6), to(2, from.r);
        for (auto [hex, side] : {std::pair{from, 1.f}, {to, -1.f}}) {
            Place("Port", hex);
            map.portData.push_back({{hex.q, hex.r}, side > 0 ? sector : 0, {{side * 2, 0, side}, {side * 5, 0, side}}});
        }
        *std::ranges::find(map.tiles, to, &MapData::TileData::At) = {{to.q, to.r}, false, sector};
    }
    void SendGoodsRoundAndRound() {
        for (auto& building : scene->Get<Buildings>().All())
            if (auto* adapter = scene->Get<Transport>().StorageAdapterOf(building))
                for (auto* name : goods) {
                    building.FindByResource(name)->Add(100000);
                    adapter->MoveAllToSendFromModelStorage(name);
                }
    }

    HeadlessApplication application;
    Container* scene;
};

enum Shown { Traffic, TrafficAndTracks };

void Frame(benchmark::State& state, Shown shown) {
    BusyLines busy;
    auto& scene = *busy.scene;
    auto& camera = scene.Get<DragCamera>();
    camera.SetClampEnabled(false);
    camera.SetCameraSize(27);
    camera.MoveCameraToHex(Hex());
    auto& railroads = scene.Get<RailroadService>();
    auto& ports = scene.Get<MapPortService>();
    auto& trainView = scene.Get<TrainView>();
    auto& portView = scene.Get<PortView>();
    auto& labels = scene.Get<WorldSpaceUI>();
    labels.SetSources({&scene.Get<StopLabels>(), &scene.Get<CargoLabels>()});
    std::vector<IMapLayer*> layers{&trainView, &portView};
    if (shown == TrafficAndTracks) layers.push_back(&scene.Get<TrackView>());
    auto& painter = busy.application.painter;
    WorldBatch batch;
    auto frame = [&] {
        railroads.Tick();
        ports.Tick();
        trainView.Tick();
        portView.Tick();
        painter.Begin({1080, 1920}, 1);
        batch.Clear();
        for (auto* layer : layers) layer->AddTo({batch, camera.MainCamera(), 0});
        batch.Draw(painter, camera.MainCamera());
        labels.Draw(painter);
    };
    for (int i = 0; i < 3000; ++i) frame();
    CountedAllocations allocations(state);
    for (auto _ : state) frame();
    state.counters["trains"] = static_cast<double>(railroads.Trains().size());
    state.counters["triangles"] = static_cast<double>(std::as_const(painter).List().Indices().size()) / 3;
}
BENCHMARK_CAPTURE(Frame, traffic, Traffic)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, with_90_hexes_of_track, TrafficAndTracks)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace mapwright
