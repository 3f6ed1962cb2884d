#pragma once
#include <optional>
#include <vector>

#include "workshop/Settlement.h"

namespace mapwright {

// Who takes or makes some goods: a building, or a stop from which they ride to another one, which they leave or reach
// by the further line.
struct Partner {
    Hex hex;
    std::optional<std::pair<Hex, Hex>> further = {};
};
using Partners = std::vector<Partner>;  // any of them will do

// With whom the buildings of a settlement can trade.
class Trade {
public:
    explicit Trade(Settlement& settlement) : settlement_(settlement) {}

    // For who stands in that sector:
    Partners Markets(int sector) const;
    Partners Makers(ResourceId goods, int sector) const;
    Partners ProducersIn(int sector) const;

    std::optional<Partner> Nearest(const Partners& partners, Hex hex) const;  // that it sees
    bool IsAnySeen(const Partners& partners, int sector) const;
    void Link(Hex hex, const Partner& partner);

private:
    Settlement& settlement_;
};

}  // namespace mapwright
