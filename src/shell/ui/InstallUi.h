#pragma once

namespace mapwright {

class Container;

// The interface of a scene, below its root, and what moves windows there. The windows themselves come with BindWindow.
void InstallUi(Container& scene);

}  // namespace mapwright
