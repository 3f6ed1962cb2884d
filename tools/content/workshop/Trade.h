#pragma once
#include <optional>
#include <vector>

#include "content/workshop/Settlement.h"

namespace mapwright {

// A building that takes or makes some goods, or the stop that leads to it. For a maker beyond a stop, `further` is the
// line between the maker and the stop on its side.
struct Partner {
    Hex hex;
    std::optional<std::pair<Hex, Hex>> further = {};
};
using Partners = std::vector<Partner>;  // any of them will do

// Finds partners with which the buildings of a settlement can trade.
class Trade {
public:
    explicit Trade(Settlement& settlement) : settlement_(settlement) {}

    // For a building in that sector:
    Partners Markets(int sector) const;
    Partners Makers(ResourceId goods, int sector) const;
    Partners ProducersIn(int sector) const;

    std::optional<Partner> Nearest(const Partners& partners, Hex hex) const;  // in sight of the hex
    bool IsAnySeen(const Partners& partners, int sector) const;
    void Link(Hex hex, const Partner& partner);

private:
    Settlement& settlement_;
};

}  // namespace mapwright
