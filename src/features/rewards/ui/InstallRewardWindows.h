#pragma once

namespace mapwright {

class Container;

// Installs the windows of chests and rewards.
void InstallRewardWindows(Container& scene);

}  // namespace mapwright
