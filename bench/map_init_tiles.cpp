// Two ways to collect the tiles below a node into a dictionary by hex: searching everything below it, or looking only
// at its children, with memory reserved from the start.
#include <unordered_map>

#include "CountedAllocations.h"
#include "HeadlessApplication.h"
#include "world/map/Hex.h"

namespace mapwright {
namespace {

struct Tile : Component {
    Tile(Node& owner, Hex place) : Component(owner), hex(place) {}
    Hex hex;
};
using TilesByHex = std::unordered_map<Hex, Tile*>;

TilesByHex SearchAll(const Node& root) {
    TilesByHex tiles;
    root.ForEach<Tile>([&](Tile& tile) { tiles[tile.hex] = &tile; });
    return tiles;
}

TilesByHex LookAtChildren(const Node& root) {
    TilesByHex tiles;
    tiles.reserve(root.Children().size());
    for (auto& child : root.Children())
        if (auto* tile = child->TryGet<Tile>()) tiles[tile->hex] = tile;
    return tiles;
}

// A large level, in which each tile has a ground and a building.
void CollectTiles(benchmark::State& state, TilesByHex (*collect)(const Node&)) {
    HeadlessApplication application;
    auto& root = application.stage.Root().AddChild("Tiles");
    for (int q = 0; q < 50; ++q)
        for (int r = 0; r < 40; ++r) {
            auto& tile = root.AddChild();
            tile.Add<Tile>(Hex{q, r});
            tile.AddChild("Ground");
            tile.AddChild("Building");
        }
    std::size_t count = 0;
    {
        CountedAllocations counted(state);
        for (auto _ : state) count = collect(root).size();
    }
    state.counters["tiles"] = static_cast<double>(count);
}
BENCHMARK_CAPTURE(CollectTiles, SearchAll, SearchAll)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(CollectTiles, LookAtChildren, LookAtChildren)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace mapwright
