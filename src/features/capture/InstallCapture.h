#pragma once

namespace mapwright {

class Container;

// Binds what both scenes of the territory event need. The container also has to provide the event's own record
// (CtDataLayer), absence (OfflineInfoService), income (IGpmService) and growth of prices (CtPriceIncrementDataLayer).
void InstallCaptureRun(Container& event);
// Adds "capture" to the command `state`, filled by all classes that are bound as ICaptureState, and the command
// `capture_claim`.
void InstallCaptureState(Container& scene);

}  // namespace mapwright
