#pragma once

namespace mapwright {

class Container;

// The event on the main map: its windows, for the container of the event, and its button.
void InstallCaptureWindows(Container& event);
void InstallCaptureButton(Container& scene);

}  // namespace mapwright
