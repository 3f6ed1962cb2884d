#pragma once

namespace mapwright {

class Cheats;
class Layouts;
struct UiHierarchyProvider;

// What each frame costs on this device.
void AddBenchmarkCheats(Cheats& cheats, UiHierarchyProvider& interface, Layouts& layouts);

}  // namespace mapwright
