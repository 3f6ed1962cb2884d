#pragma once
#include <vector>

#include "engine/data/Limits.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

// What a map's cities have earned recently, without boosts. Each visit continues where the last one ended.
struct IncomeCount {
    double seconds = 0;           // since the last sample
    Amount coins = 0;             // earned in these seconds
    std::vector<Amount> samples;  // coins per minute, from the first sale on, the latest last

    void Fields(auto& field) {
        field("seconds", seconds, Limits{0, 10});
        field("coins", coins, notNegative);
        field("samples", samples);
    }
};

}  // namespace mapwright
