// What the labels of 400 buildings and the prices of 20 hexes cost in a frame, up to the list that the renderer gets.
#include <benchmark/benchmark.h>

#include "CountedAllocations.h"
#include "HeadlessApplication.h"
#include "SmallLevel.h"
#include "app/StartGame.h"
#include "features/guides/OnlyGuides.h"
#include "shell/overlays/WorldSpaceUI.h"
#include "shell/view/MapView.h"

namespace mapwright {
namespace {

struct CrowdedMap : SmallLevel {
    static constexpr int side = 20;

    CrowdedMap() {
        settings.globalResources =
            ResourcesSettings{{{.guid = Constants::UserResource::COIN, .icon = "Assets/Pictures/Resources/coin.svg"}}};
        map.tiles.clear();
        for (int row = 0; row < side + 3; ++row)
            for (int column = 0; column < side; ++column) {
                auto& tile = map.tiles.emplace_back();
                tile.q = column - row / 2;
                tile.r = row;
                tile.open = row < side;
                tile.sector = 1;
                if (tile.open) Place(column % 2 ? "Forest" : "Sawmill", tile.At());
            }
        StartGame(application, {.gameplay = {[this](Container& scene) { Install(scene); }, OnlyGuides({})}});
        if (!ReachMap(application)) throw std::runtime_error("The map doesn't start");
        application.loop.Run(5);  // the camera arrives
        auto& scene = application.scenes.Active()->container;
        camera = &scene.Get<DragCamera>();
        camera->SetClampEnabled(false);
        view = &scene.Get<MapView>();
        labels = &scene.Get<WorldSpaceUI>();
    }

    void Draw() {
        application.painter.Begin({1080, 1920}, 1);
        labels->Draw(application.painter);
    }

    HeadlessApplication application;
    DragCamera* camera;
    MapView* view;
    WorldSpaceUI* labels;
};

enum Motion { Still, Dragged, Pinched };

void Frame(benchmark::State& state, Motion motion, float farthest, float size) {
    CrowdedMap crowded;
    auto& camera = *crowded.camera;
    camera.SetNearFarOrthographicSize({5, farthest});
    camera.SetCameraSize(size);
    const FractionalHex middle(4, 12);
    camera.MoveCameraToHex(middle);
    for (int i = 0; i < 10; ++i) crowded.Draw();
    double time = 0;
    CountedAllocations allocations(state);
    for (auto _ : state) {
        time += 0.02;
        if (motion == Pinched) camera.SetCameraSize(size * (1 - 0.2f * static_cast<float>(std::abs(std::sin(time)))));
        if (motion != Still) camera.MoveCameraToHex(FractionalHex(middle.q + std::sin(time), middle.r));
        crowded.Draw();
    }
    state.counters["triangles"] =
        static_cast<double>(std::as_const(crowded.application.painter).List().Indices().size()) / 3;
}
constexpr float usual = 15, all = 45;
BENCHMARK_CAPTURE(Frame, usual_view_still, Still, usual, 9.f)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, usual_view_dragged, Dragged, usual, 9.f)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, usual_view_pinched, Pinched, usual, 9.f)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, far_view_dragged, Dragged, usual, 15.f)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, all_on_one_screen_still, Still, all, 30.f)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, all_on_one_screen_dragged, Dragged, all, 30.f)->Unit(benchmark::kMicrosecond);

// The map under the labels.
void Ground(benchmark::State& state) {
    CrowdedMap crowded;
    crowded.camera->MoveCameraToHex(Hex(4, 12));
    auto draw = [&, &painter = crowded.application.painter] {
        painter.Begin({1080, 1920}, 1);
        crowded.view->Draw(painter);
    };
    for (int i = 0; i < 10; ++i) draw();
    CountedAllocations allocations(state);
    for (auto _ : state) draw();
}
BENCHMARK(Ground)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace mapwright
