#pragma once
#include "engine/draw/WorldBatch.h"
#include "world/map/Map.h"

namespace mapwright {

// A hex in the air that turns over sideways. Its face is up at 0 degrees, its back at 180.
void AddTurningHex(WorldBatch& batch, const Camera& camera, const WorldHex& hex, Color back, float turn);

// The edges where the tile's sector ends. They lie a little inside of it and meet those of its neighbours.
void AddBorders(WorldBatch& batch, const HexTile& tile, Vec3 place, Color color);

}  // namespace mapwright
