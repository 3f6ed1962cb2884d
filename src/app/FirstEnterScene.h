#pragma once
#include "engine/run/Scenes.h"

namespace mapwright {

// The first thing a player sees: the publisher's logo, and then the splash screen while the game loads.
SceneScript FirstEnterScene();

}  // namespace mapwright
