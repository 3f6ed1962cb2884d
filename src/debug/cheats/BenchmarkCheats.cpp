#include "debug/cheats/BenchmarkCheats.h"

#include "debug/benchmarks/ProfilerRuntimeBenchmark.h"
#include "debug/console/Cheats.h"
#include "engine/widgets/Layouts.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {

void AddBenchmarkCheats(Cheats& cheats, UiHierarchyProvider& interface, Layouts& layouts) {
    auto& benchmark = layouts.Build("Benchmark", interface.debugObject).Get<ProfilerRuntimeBenchmark>();
    cheats.Add("Benchmark", {{"Start benchmark", cheat::Button([&] { benchmark.StartBenchmark(); })},
                             {"Stop benchmark", cheat::Button([&] { benchmark.StopBenchmark(); })}});
}

}  // namespace mapwright
