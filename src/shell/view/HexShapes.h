#pragma once
#include "engine/draw/WorldBatch.h"
#include "world/map/Map.h"

namespace mapwright {

// The colour with `part` of its light left.
inline Color Darker(Color color, float part) { return {color.r * part, color.g * part, color.b * part, color.a}; }

// A hex in the air that turns over sideways. Its face is up at 0 degrees, its back at 180.
void AddTurningHex(WorldBatch& batch, const Camera& camera, const WorldHex& hex, Color back, float turn);

// Where the sea begins, a bit for each direction.
std::uint8_t ShoreOf(const HexTile& tile);

// Draws a border along the edges of a hex that `borders` names, a bit for each direction. Borders lie a little inside
// the hex and meet those of its neighbours.
void AddBorders(WorldBatch& batch, std::uint8_t borders, Vec3 place, Color color);

}  // namespace mapwright
