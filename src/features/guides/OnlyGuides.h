#pragma once
#include <string_view>
#include <vector>

#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

// A guest room for tests and tools: all guides but these are complete before any can start, and no offer comes unasked.
Room OnlyGuides(std::vector<std::string_view> names);

}  // namespace mapwright
