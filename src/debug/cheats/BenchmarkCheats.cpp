#include "debug/cheats/BenchmarkCheats.h"

#include "debug/benchmarks/ProfilerRuntimeBenchmark.h"
#include "debug/console/Cheats.h"
#include "engine/flow/Container.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {

void AddBenchmarkCheats(Cheats& cheats, Container& scene, UiHierarchyProvider& interface) {
    auto& node = interface.debugObject.AddChild("Benchmark");
    auto& benchmark = node.Add(scene.Make<ProfilerRuntimeBenchmark>(node));
    benchmark.startOnStart = false;
    cheats.Add("Benchmark", {{"Start benchmark", cheat::Button([&benchmark] { benchmark.StartBenchmark(); })},
                             {"Stop benchmark", cheat::Button([&benchmark] { benchmark.StopBenchmark(); })}});
}

}  // namespace mapwright
