#pragma once

namespace mapwright {

class Container;

// Installs the interface of a scene, below its root, and the services that open and close windows there. The windows
// themselves are bound with BindWindow.
void InstallUi(Container& scene);

}  // namespace mapwright
