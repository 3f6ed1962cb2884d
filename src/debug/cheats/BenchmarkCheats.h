#pragma once

namespace mapwright {

class Cheats;
class Container;
struct UiHierarchyProvider;

// What each frame costs on this device.
void AddBenchmarkCheats(Cheats& cheats, Container& scene, UiHierarchyProvider& interface);

}  // namespace mapwright
