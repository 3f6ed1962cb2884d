#pragma once

namespace mapwright {

class Container;

// Cards, chests and rewards without their windows: all that a level needs to be played.
void InstallRewardRules(Container& scene);

}  // namespace mapwright
