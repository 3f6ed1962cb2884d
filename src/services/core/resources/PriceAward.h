#pragma once
#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

// An amount of one resource: a price, an award or what a task asks for.
struct PriceAward {
    ResourceId currency;
    Amount amount = 0;

    friend bool operator==(const PriceAward&, const PriceAward&) = default;
    void Fields(auto& field) {
        field("currency", currency);
        field("amount", amount);
    }
};

}  // namespace mapwright
