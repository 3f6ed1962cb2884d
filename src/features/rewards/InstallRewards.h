#pragma once

namespace mapwright {

class Container;

// Installs cards, chests and rewards without their windows, which is all that a level needs to be playable.
void InstallRewardRules(Container& scene);

}  // namespace mapwright
