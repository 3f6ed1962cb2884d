#pragma once

namespace mapwright {

class Container;

// The map as the player sees it.
void InstallView(Container& scene);

}  // namespace mapwright
