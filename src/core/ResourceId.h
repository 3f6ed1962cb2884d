#pragma once
#include "core/Id.h"

namespace mapwright {

// Names a currency, a raw material, a product, an item card, an advisor or a chest: 32 lower-case hexadecimal digits.
using ResourceId = Id<struct ResourceIdKind>;

}  // namespace mapwright
