#pragma once
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

// The services that last as long as the game, across all scenes.
Composer ApplicationComposer();

}  // namespace mapwright
