#include "shell/view/Shallows.h"

#include <unordered_map>

#include "shell/view/HexChance.h"
#include "shell/view/ShoreColors.h"

namespace mapwright {
namespace {

constexpr float seaLevel = -0.4f;

// Each hex of the shore lights the water around it, so bays are lighter than capes.
float LightAt(Vec2 place, const std::vector<Vec2>& shore) {
    constexpr float reach = 3.3f;
    float light = 0;
    for (Vec2 land : shore)
        if (const float part = 1 - (place - land).SquaredLength() / (reach * reach); part > 0)
            light += part * part * part;
    return 1 - std::exp(-light * (0.42f + 0.36f * Drift(place, DriftOf::Shallows, 2)));
}

}  // namespace

void Shallows::AddTo(const MapFrame& frame) {
    if (patches_.empty()) patches_ = Around(map_);
    for (auto& patch : patches_)
        if (frame.Shows(patch.place)) frame.batch.AddTriangles(MapDepth::Shelf, patch.vertices);
}

std::vector<Shallows::Patch> Shallows::Around(const Map& map) {
    constexpr int reach = 2;  // in hexes: light doesn't reach any farther
    std::vector<Patch> patches;
    std::unordered_map<Hex, std::vector<Vec2>> sea;  // each hex with the shore that could light it
    for (auto& tile : map.Tiles()) {
        if (!tile.water) continue;
        for (Hex hex : Hex::Spiral(tile.hex, reach))
            if (!map.Find(hex)) sea[hex].push_back(hexLayout.HexToPixel(tile.hex));
    }
    constexpr Color color = ShoreColors::shallows;
    for (auto& [hex, shore] : sea) {
        auto vertex = [&shore](Vec2 place) {
            return WorldVertex{At(place, seaLevel), Color{color.r, color.g, color.b, 0.8f * LightAt(place, shore)}, {}};
        };
        const Vec2 middle = hexLayout.HexToPixel(hex);
        const auto light = vertex(middle);
        std::array<WorldVertex, 6> rim;
        for (int corner = 0; auto& end : rim) end = vertex(middle + hexLayout.HexCornerOffset(corner++));
        auto isSeen = [](const WorldVertex& end) { return end.color.a > 0.02f; };
        if (!isSeen(light) && std::ranges::none_of(rim, isSeen)) continue;
        auto& patch = patches.emplace_back(Patch{At(middle, seaLevel), {}});
        for (std::size_t i = 0; i < rim.size(); ++i) {
            patch.vertices[3 * i] = light;
            patch.vertices[3 * i + 1] = rim[i];
            patch.vertices[3 * i + 2] = rim[(i + 1) % rim.size()];
        }
    }
    return patches;
}

}  // namespace mapwright
