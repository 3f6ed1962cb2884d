#pragma once
#include <cstdint>

#include "engine/data/Limits.h"

namespace mapwright {

// The place of a hex as records keep it. The map's own Hex is made from it and turns into it.
struct HexData {
    static constexpr Limits onAMap{-10'000, 10'000};

    std::int32_t q = 0;
    std::int32_t r = 0;

    friend bool operator==(const HexData&, const HexData&) = default;
    void Fields(auto& field) {
        field("q", q, onAMap);
        field("r", r, onAMap);
    }
};

}  // namespace mapwright
