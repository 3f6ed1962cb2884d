#pragma once
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

// The rooms of the main map's scene.
Composer GameplayComposer();

}  // namespace mapwright
