#pragma once
#include "services/core/resources/Amount.h"

namespace mapwright {

struct Building;

// Bound by the feature that watches for goods piling up in factories, so that signs can point to those factories.
class IBuildingOverload {
public:
    virtual ~IBuildingOverload() = default;
    virtual bool IsBuildingOverloaded(const Building& factory) const = 0;  // asked in each step
    virtual Amount BuildingOverloadResourceAmount() const = 0;             // from which an input counts as too much
};

}  // namespace mapwright
