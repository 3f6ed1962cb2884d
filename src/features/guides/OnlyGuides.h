#pragma once
#include <string_view>
#include <vector>

#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

// For tests and tools: all guides but these are complete before any can start, and the catalogue's triggers start no
// offer.
Module OnlyGuides(std::vector<std::string_view> names);

}  // namespace mapwright
