#pragma once
#include "engine/Scenes.h"

namespace mapwright {

// The main map: the player's current level.
SceneScript GameplayScene();

}  // namespace mapwright
