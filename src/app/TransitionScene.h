#pragma once
#include "engine/run/Scenes.h"

namespace mapwright {

// Shows the splash screen while one scene replaces another.
SceneScript TransitionScene();

}  // namespace mapwright
