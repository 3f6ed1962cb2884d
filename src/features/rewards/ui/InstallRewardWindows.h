#pragma once

namespace mapwright {

class Container;

// The windows of chests, rewards and items, and the inventory's button.
void InstallRewardWindows(Container& scene);

}  // namespace mapwright
