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

// Returns the first blocker between two points. A line isn't blocked by the hex or building in which it starts.
std::optional<ConnectionBlocker> FindConnectionBlocker(const Map& map, const Buildings& buildings, Vec2 from, Vec2 to);

// Returns all blockers, the nearest first.
std::vector<ConnectionBlocker> FindConnectionBlockers(const Map& map, const Buildings& buildings, Vec2 from, Vec2 to);

// Returns the hexes under a line between two buildings, in order and including both ends, whoever owns them. Returns
// nothing if the line would cross the sea or another building. `isBuiltOn` decides which hexes hold a building: by
// default also those whose building is hidden.
using TileCondition = std::function<bool(const HexTile&)>;
bool IsEverBuiltOn(const HexTile& tile);
std::optional<std::vector<Hex>> FindLandUnderLine(const Map& map, const Building& from, const Building& to,
                                                  const TileCondition& isBuiltOn = IsEverBuiltOn);

// Whether anything blocks a line between the two buildings.
bool IsConnectionIntersected(const Map& map, const Buildings& buildings, const Building& from, const Building& to);

}  // namespace mapwright
