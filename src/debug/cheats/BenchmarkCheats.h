#pragma once

namespace mapwright {

class Container;

// Adds the testers' group that measures what each frame costs on this device.
void InstallBenchmarkCheats(Container& scene);

}  // namespace mapwright
