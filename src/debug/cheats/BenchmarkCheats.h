#pragma once

namespace mapwright {

class Container;

// The testers' group that measures what each frame costs on this device.
void InstallBenchmarkCheats(Container& scene);

}  // namespace mapwright
