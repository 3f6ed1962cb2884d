#pragma once

namespace mapwright {

class Container;

// Adds commands that show parts of the interface without playing up to them: `full_hud` shows every button that a
// feature can add, `hand` and `fly` the gestures and flights, `sample tabs` and `sample question` two base classes of
// windows, and `overlay` the monitors.
void InstallUiSamples(Container& scene);

}  // namespace mapwright
