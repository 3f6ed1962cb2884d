#pragma once
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

// The rooms of the territory event's scene.
Composer CaptureComposer();

}  // namespace mapwright
