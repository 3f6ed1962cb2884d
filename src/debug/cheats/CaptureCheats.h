#pragma once

namespace mapwright {

class Container;

// Adds the testers' panel for the territory event's map, and what testers can see and tap on that map.
void InstallCaptureCheats(Container& scene);

}  // namespace mapwright
