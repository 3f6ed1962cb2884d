#pragma once
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

// The order in which the modules' steps run. Most places are named after the service whose steps run there.
Places ApplicationPlaces();
Places GameplayPlaces();
Places CtPlaces();  // on the map of the territory event

}  // namespace mapwright
