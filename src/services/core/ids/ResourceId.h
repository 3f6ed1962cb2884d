#pragma once
#include "services/core/ids/Id.h"

namespace mapwright {

// For kinds of ids that documents may also write in a readable form, such as "currency_coins" and "sawmill".
struct ReadableIds {
    static std::string_view FromReadable(std::string_view text);
};

// Names a currency, a raw material, a product, an item card, an advisor or a chest: 32 lower-case hexadecimal digits.
struct ResourceIdKind : ReadableIds {};
using ResourceId = Id<ResourceIdKind>;

// Names a kind of building in the same way, except for "railroad", "mountains" and "village".
struct BuildingTypeIdKind : ReadableIds {};
using BuildingTypeId = Id<BuildingTypeIdKind>;

}  // namespace mapwright
