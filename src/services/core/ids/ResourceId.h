#pragma once
#include "services/core/ids/Id.h"

namespace mapwright {

// Documents may name things by ids that people can read, such as "currency_coins" and "sawmill".
struct ReadableIds {
    static std::string_view FromReadable(std::string_view text);
};

// Names a currency, a raw material, a product, an item card, an advisor or a chest: 32 lower-case hexadecimal digits.
struct ResourceIdKind : ReadableIds {};
using ResourceId = Id<ResourceIdKind>;

// Names a kind of building in the same way.
struct BuildingTypeIdKind : ReadableIds {};
using BuildingTypeId = Id<BuildingTypeIdKind>;

}  // namespace mapwright
