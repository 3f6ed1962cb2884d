#pragma once

namespace mapwright {

class Container;

// Installs cards, chests and rewards without their windows.
void InstallRewardRules(Container& scene);

}  // namespace mapwright
