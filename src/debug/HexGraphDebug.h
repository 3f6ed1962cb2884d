#pragma once

namespace mapwright {

class Map;
class WorldBatch;

// Shows where walkers can go: a wedge from every open hex to each that can be entered from it.
void DrawGraph(const Map& map, WorldBatch& batch);

}  // namespace mapwright
