#pragma once
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

// The modules of the main map's scene.
Composer GameplayComposer();

}  // namespace mapwright
