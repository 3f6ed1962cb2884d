#pragma once

namespace mapwright {

class Container;

// Trains and boats without anything to look at, for levels that are played without a window.
void InstallTransportRules(Container& scene);

}  // namespace mapwright
