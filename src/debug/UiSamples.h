#pragma once

namespace mapwright {

class Container;

// Commands that show what no player's road leads to yet: `sample tabs`, `sample question`, `overlay`
// with the monitors, `hand`, `fly`, and `full_hud` with a stand-in for every button that a feature can bring.
void InstallUiSamples(Container& scene);

}  // namespace mapwright
