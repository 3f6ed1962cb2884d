#pragma once

namespace mapwright {

class Container;

// Installs trains and boats without their views, for levels that are played without a window.
void InstallTransportRules(Container& scene);

}  // namespace mapwright
