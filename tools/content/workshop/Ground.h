#pragma once
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/base/Random.h"
#include "world/map/Hex.h"

namespace mapwright {

// The land of a level with its sectors.
class Ground {
public:
    void Add(Hex hex, int sector);
    bool IsLand(Hex hex) const { return sectors_.contains(hex); }
    int SectorOf(Hex hex) const;  // 0 for the sea
    const std::vector<Hex>& All() const { return hexes_; }
    const std::vector<Hex>& Of(int sector) const;

    // Divides new land among the sectors from `firstSector` on, in proportion to their shares. They stay close
    // together, the nearest to the start first, and each borders on an earlier one.
    void Divide(std::vector<Hex> land, Hex start, int firstSector, std::span<const int> shares,
                std::mt19937_64& chance);

private:
    std::vector<Hex> hexes_;
    std::unordered_map<Hex, int> sectors_;
    std::unordered_map<int, std::vector<Hex>> bySector_;
};

}  // namespace mapwright
