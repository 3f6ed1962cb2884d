#pragma once
#include <cstdint>

namespace mapwright {

// The place of a hex as records keep it. The map's own Hex is made from it and turns into it.
struct HexData {
    std::int32_t q = 0;
    std::int32_t r = 0;

    friend bool operator==(const HexData&, const HexData&) = default;
    void Fields(auto& field) {
        field("q", q);
        field("r", r);
    }
};

}  // namespace mapwright
