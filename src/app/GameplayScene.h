#pragma once
#include "engine/run/Scenes.h"

namespace mapwright {

// The main map: the player's current level.
SceneScript GameplayScene();

}  // namespace mapwright
