#pragma once

namespace mapwright {

class Container;

// Adds commands that show parts of the interface without playing up to them: `full_hud` shows the buttons of events,
// offers and the village, `hand` and `fly` the gestures and flights, `sample tabs` and `sample question` two base
// classes of windows, and `overlay` the monitors.
void InstallUiSamples(Container& scene);

}  // namespace mapwright
