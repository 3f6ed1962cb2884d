#pragma once
#include <map>
#include <unordered_map>

#include "engine/draw/WorldBatch.h"
#include "world/connections/ConnectionsService.h"
#include "world/map/MapColorPainter.h"

namespace mapwright {

// What covers the land and grows there, in groves and clearings: the same each time. Nothing hides a line, a building
// or a region's border.
class Scenery {
public:
    Scenery(const Map& map, ConnectionsService& connections, const MapColorPainter& painter, Pictures& pictures);

    // Their places are relative to the middle of the hex.
    struct Land {
        Color color;                       // of the hex for which it was made
        std::optional<WorldSprite> cover;  // flat on it: tufts, drifts or leaves
        std::vector<WorldSprite> plants;
    };
    const Land& On(const HexTile& tile);

private:
    std::optional<WorldSprite> Cover(const HexTile& tile, const CoreColorData& palette);
    std::vector<WorldSprite> Plant(const HexTile& tile, const CoreColorData& palette);
    bool HidesBorder(const HexTile& tile, Vec2 foot, float height) const;
    bool HidesSomething(Vec2 foot, float height) const;
    const Picture& Find(const std::string& address);

    const Map& map_;
    const ConnectionsService& connections_;
    const MapColorPainter& painter_;
    Pictures& pictures_;
    std::unordered_map<Hex, Land> lands_;
    std::map<std::string, Picture> found_;
    Scope listeners_;
};

}  // namespace mapwright
