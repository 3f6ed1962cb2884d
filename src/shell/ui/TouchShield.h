#pragma once
#include "engine/base/LambdaDisposable.h"

namespace mapwright {

struct UiHierarchyProvider;

// While the result lives, the interface's `fade` lies invisibly over everything and catches all touches.
LambdaDisposable CatchAllTouches(const UiHierarchyProvider& interface);

}  // namespace mapwright
