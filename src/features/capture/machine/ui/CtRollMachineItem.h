#pragma once
#include <string_view>

#include "features/capture/machine/RoyalMachineSymbols.h"

namespace mapwright {

// The address of a symbol's picture, also of the wildcard's.
std::string_view PictureOf(RoyalMachineRollCombinationType type);

}  // namespace mapwright
