#pragma once
#include "engine/base/LambdaDisposable.h"

namespace mapwright {

struct UiHierarchyProvider;

// Catches all touches until the returned object is destroyed, with the interface's `fade` lying invisibly over
// everything.
LambdaDisposable CatchAllTouches(const UiHierarchyProvider& interface);

}  // namespace mapwright
