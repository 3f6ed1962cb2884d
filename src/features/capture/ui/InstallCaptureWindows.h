#pragma once

namespace mapwright {

class Container;

// For the main map: the event's windows, bound in the event's container, and its button.
void InstallCaptureWindows(Container& event);
void InstallCaptureButton(Container& scene);

}  // namespace mapwright
