#pragma once
#include <functional>
#include <optional>

#include "world/economy/Buildings.h"
#include "world/map/HexLayout.h"

namespace mapwright {

// Something in the way of a player's line: the sea, a closed hex or a rival's, a mountain or a building.
struct ConnectionBlocker {
    Hex hex;
    const Building* building = nullptr;  // nullptr for the sea and for a closed or a rival's hex
};

// The first blocker between two points. What a line starts in doesn't block it.
std::optional<ConnectionBlocker> FindConnectionBlocker(const Map& map, const Buildings& buildings, Vec2 from, Vec2 to);

// All blockers, the nearest first.
std::vector<ConnectionBlocker> FindConnectionBlockers(const Map& map, const Buildings& buildings, Vec2 from, Vec2 to);

// The hexes under a line between two buildings, in order, both ends included, whoever owns them. Nothing if the line
// would cross the sea or another building. `isBuiltOn` says which hexes hold one: by default all that do, even if the
// building is away for now.
using TileCondition = std::function<bool(const HexTile&)>;
bool IsEverBuiltOn(const HexTile& tile);
std::optional<std::vector<Hex>> FindLandUnderLine(const Map& map, const Building& from, const Building& to,
                                                  const TileCondition& isBuiltOn = IsEverBuiltOn);

// Whether anything but these two stands between them.
bool IsConnectionIntersected(const Map& map, const Buildings& buildings, const Building& from, const Building& to);

}  // namespace mapwright
