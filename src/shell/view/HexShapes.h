#pragma once
#include "engine/draw/WorldBatch.h"
#include "world/map/Map.h"

namespace mapwright {

// The colour with only `part` of its brightness.
inline Color Darker(Color color, float part) { return {color.r * part, color.g * part, color.b * part, color.a}; }

// Draws a hex in mid-air, turning over sideways. Its face is up at 0 degrees, its back at 180.
void AddTurningHex(WorldBatch& batch, const Camera& camera, const WorldHex& hex, Color back, float turn);

// Returns the sides of a hex on which the sea begins, as a bit for each direction.
std::uint8_t ShoreOf(const HexTile& tile);

// Draws a border along the edges of a hex that are set in `borders`, a bit for each direction. Borders lie a little
// inside the hex and meet those of its neighbours.
void AddBorders(WorldBatch& batch, std::uint8_t borders, Vec3 place, Color color);

}  // namespace mapwright
