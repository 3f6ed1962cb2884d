// What the HUD costs per frame when it has every feature's button: its rules, tweens, layout and drawing list.
#include <benchmark/benchmark.h>

#include "HeadlessApplication.h"
#include "app/StartGame.h"
#include "debug/UiSamples.h"
#include "features/guides/OnlyGuides.h"
#include "services/core/ids/ResourceIds.h"
#include "shell/ui/FlyResourceController.h"

using namespace mapwright;

// Measures the whole step, including that of the first level's map, which isn't drawn.
static void FullHudWithIconsInFlight(benchmark::State& state) {
    HeadlessApplication application;
    StartGame(application, {.gameplay = {InstallUiSamples, OnlyGuides({})}});
    if (!ReachMap(application)) return state.SkipWithError("no map");
    application.commands.Run("full_hud");
    application.loop.Run(3);
    auto& scene = *application.scenes.Active();
    auto& interface = scene.container.Get<UiHierarchyProvider>();
    for (auto& layer : scene.root.Children()) layer->SetActive(layer.get() == &interface.root);
    for (auto* layer : {&interface.worldCanvas, &interface.sectorLocks}) layer->SetActive(false);

    constexpr int framesOfAFlight = 44;
    for (int frame = 0; auto _ : state) {
        for (int icon = frame++ % framesOfAFlight; icon < state.range(0); icon += framesOfAFlight)
            scene.container.Get<FlyResourceController>().FlyFrom({540, 700}, Constants::UserResource::COIN, 1);
        application.loop.Step();
        application.painter.Begin({1080, 1920}, 1);
        application.stage.Draw(application.painter);
    }
}
BENCHMARK(FullHudWithIconsInFlight)->Arg(0)->Arg(50)->Unit(benchmark::kMicrosecond);
