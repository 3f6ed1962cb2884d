#pragma once
#include <string_view>

#include "features/capture/machine/RoyalMachineSymbols.h"

namespace mapwright {

// The address of a symbol's picture. The wildcard has one too.
std::string_view PictureOf(RoyalMachineRollCombinationType type);

}  // namespace mapwright
