#pragma once
#include <unordered_map>

#include "engine/draw/WorldBatch.h"
#include "shell/view/HexChance.h"
#include "world/connections/ConnectionsService.h"
#include "world/map/MapColorPainter.h"

namespace mapwright {

// What covers the land and grows there, in groves and clearings. It is always the same for a given map. No plant hides
// a line, a building or a region's border.
class Scenery {
public:
    Scenery(const Map& map, const Buildings& buildings, ConnectionsService& connections, const MapColorPainter& painter,
            Pictures& pictures);

    // Plants and cover are placed relative to the middle of the hex.
    struct Plant {
        WorldSprite sprite;
        std::optional<float> aside;  // how far it moves right for a coin or a chest; if empty, it disappears instead
        bool isThere = true;         // false while it would hide something
        double changed = -100;       // game time at which it last went or came back because of a line
    };
    struct Land {
        Color color;                     // of the hex when this was made
        std::vector<WorldSprite> cover;  // flat on it: tufts, snow or leaves
        std::vector<Plant> plants;
    };
    const Land& On(const HexTile& tile);

private:
    // One of the plants of a hex.
    struct Seed {
        const HexTile& tile;
        std::span<const MapConnection* const> lines;  // that it could hide
        int number, count;
        float Chance(ChanceOf use) const { return mapwright::Chance(tile.hex, use, number); }
        bool IsTree() const;
    };

    std::vector<WorldSprite> Cover(const HexTile& tile, const CoreColorData& palette);
    std::vector<Plant> Plants(const HexTile& tile, const CoreColorData& palette);
    static float HowLarge(const Seed& seed);
    static const std::string& What(const Seed& seed, const CoreColorData& palette);
    Vec2 Where(const Seed& seed) const;
    std::optional<float> StepsAside(const Seed& seed, Vec2 place, float height, std::span<const Plant> others) const;
    bool IsClear(const Seed& seed, Vec2 foot, float height) const;
    bool HidesBorder(const HexTile& tile, Vec2 foot, float height) const;
    bool HidesSomething(const Seed& seed, Vec2 foot, float height) const;
    void PlantAlong(const MapConnection& line);
    void PlantAnew(const HexTile& tile, Land& land);

    const Map& map_;
    const Buildings& buildings_;
    const ConnectionsService& connections_;
    const MapColorPainter& painter_;
    Pictures& pictures_;
    std::unordered_map<Hex, Land> lands_;
    Scope listeners_;
};

}  // namespace mapwright
