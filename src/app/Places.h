#pragma once
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

// In which order the rooms' steps run. A place is called like the service that has it, or will have it.
Places ApplicationPlaces();
Places GameplayPlaces();
Places CtPlaces();  // on the map of the territory-capture event

}  // namespace mapwright
