#pragma once

namespace mapwright {

class Container;

// The testers' panel of the territory event's map, with what they see over that map.
void InstallCaptureCheats(Container& scene);

}  // namespace mapwright
