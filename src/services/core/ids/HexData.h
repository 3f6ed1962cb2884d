#pragma once
#include <cstdint>

#include "engine/data/Limits.h"

namespace mapwright {

// The coordinates of a hex as records store them. The map's own Hex converts from and to this.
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
