#pragma once
#include "engine/data/Limits.h"
#include "services/core/ids/BuildingId.h"

namespace mapwright {

// Units of one resource and the building that produced them.
struct ResourceWithSource {
    BuildingId sourceBuildingId = BuildingId::Unknown;
    std::int64_t amount = 0;

    friend bool operator==(const ResourceWithSource&, const ResourceWithSource&) = default;
    void Fields(auto& field) {
        field("sourceBuildingId", sourceBuildingId);
        field("amount", amount, notNegative);
    }
};

}  // namespace mapwright
