#pragma once
#include <functional>
#include <optional>

#include "world/economy/Buildings.h"
#include "world/map/HexLayout.h"

namespace mapwright {

// What a player's line meets on its way over the ground: the sea, closed hexes, those of rivals, mountains and
// buildings that it passes.
struct ConnectionBlocker {
    Hex hex;
    const Building* building = nullptr;  // nullptr for a closed hex, and for an empty tile: one that the map lacks
};

// The first one between two points. What a line starts in doesn't block it.
std::optional<ConnectionBlocker> FindConnectionBlocker(const Map& map, const Buildings& buildings, Vec2 from, Vec2 to);

// All of them, the nearest first.
std::vector<ConnectionBlocker> FindConnectionBlockers(const Map& map, const Buildings& buildings, Vec2 from, Vec2 to);

// The hexes under a line from one building to the other, in order and with those of both, whoever owns them. Nothing
// when it would cross the sea or another building: any, even one that is away for now, or only those asked for.
using TileCondition = std::function<bool(const HexTile&)>;
bool IsEverBuiltOn(const HexTile& tile);
std::optional<std::vector<Hex>> FindLandUnderLine(const Map& map, const Building& from, const Building& to,
                                                  const TileCondition& isBuiltOn = IsEverBuiltOn);

// Whether anything but these two stands between them.
bool IsConnectionIntersected(const Map& map, const Buildings& buildings, const Building& from, const Building& to);

}  // namespace mapwright
