#pragma once

namespace mapwright {

class Container;

// What both scenes of the territory event have, on its one record. The container has that, the income of the event's
// map (IGpmService) and its prices' growth.
void InstallCaptureRun(Container& event);
// The command `state` tells as "capture" what the classes that are bound as ICaptureState say.
void InstallCaptureState(Container& scene);

}  // namespace mapwright
