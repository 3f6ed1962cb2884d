#pragma once

namespace mapwright {

class Container;

// The windows of chests and rewards.
void InstallRewardWindows(Container& scene);

}  // namespace mapwright
