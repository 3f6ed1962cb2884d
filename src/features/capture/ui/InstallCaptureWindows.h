#pragma once

namespace mapwright {

class Container;

// Install the event's windows on the main map, bound in the event's own container, and the event's button.
void InstallCaptureWindows(Container& event);
void InstallCaptureButton(Container& scene);

}  // namespace mapwright
