#pragma once

namespace mapwright {

class Container;

// Commands that show at once what a player meets one by one: `full_hud` every button that a feature can bring, `hand`
// and `fly` the gestures and flights, `sample tabs` and `sample question` two bases of windows, `overlay` the monitors.
void InstallUiSamples(Container& scene);

}  // namespace mapwright
