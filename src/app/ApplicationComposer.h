#pragma once
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

// The services that live as long as the game, whatever scene is shown.
Composer ApplicationComposer();

}  // namespace mapwright
