#pragma once
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

// The modules of the territory event's scene.
Composer CaptureComposer();

}  // namespace mapwright
