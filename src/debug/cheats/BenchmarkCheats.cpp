#include "debug/cheats/BenchmarkCheats.h"

#include "debug/benchmarks/ProfilerRuntimeBenchmark.h"
#include "debug/benchmarks/SaveServicePlayModeTest.h"
#include "debug/console/Cheats.h"
#include "engine/widgets/Layouts.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {
namespace {

void AddBenchmarkCheats(Cheats& cheats, UiHierarchyProvider& interface, Layouts& layouts) {
    auto& benchmark = layouts.Build("Benchmark", interface.debugObject).Get<ProfilerRuntimeBenchmark>();
    cheats.Add("Benchmark", {{"Start benchmark", cheat::Button([&] { benchmark.StartBenchmark(); })},
                             {"Stop benchmark", cheat::Button([&] { benchmark.StopBenchmark(); })},
                             {"Test saving", cheat::Button(RunQuickTest)}});
}

}  // namespace

void InstallBenchmarkCheats(Container& scene) {
    scene.Get<Layouts>().Register<ProfilerRuntimeBenchmark>();
    AddStep(scene, Phase::StartLogic, anywhere, AddBenchmarkCheats);
}

}  // namespace mapwright
