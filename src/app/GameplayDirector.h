#pragma once
#include "engine/run/Scenes.h"
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

// A scene with a map: starts its modules and lets them tick. Their services end with the scene, in reverse order.
SceneScript GameplayDirector(Composer composer);

}  // namespace mapwright
