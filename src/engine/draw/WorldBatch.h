#pragma once
#include <cstdint>
#include <functional>
#include <span>
#include <vector>

#include "engine/draw/Painter.h"
#include "engine/math/Camera.h"

namespace mapwright {

// A raised hex, with one corner pointing away from the viewer.
struct WorldHex {
    Vec3 place;  // of the middle of its face
    float radius = 1;
    float height = 0.42f;  // of its sides
    Color face, side;
    float sheen = 0.1f;  // how white the middle of its face is, 0 to 1
    // For a shore, whose middle lies under land: only the part farther out than `hole` is drawn, and only towards
    // `edges`. Bit 0 is the right edge, the others follow clockwise.
    float hole = 0;
    std::uint8_t edges = 0b111111;
};

// A picture that stands in the world and faces the viewer.
struct WorldSprite {
    Picture picture;
    Vec3 place;           // of its pivot
    Vec2 size{1, 1};      // in world units
    Vec2 pivot{0.5f, 0};  // 0 to 1 from its lower left corner
    float turn = 0;       // degrees, counterclockwise
    Color tint;
    bool grey = false;
};

struct WorldVertex {
    Vec3 place;
    Color color;
    Vec2 texture;  // 0 to 1 from the picture's lower left corner
};

// Everything that a map shows, in flat lists. Fill it again each frame, or keep it as long as nothing changes. Things
// are drawn by layer, lower ones first, and within a layer from far to near.
class WorldBatch {
public:
    using Layer = std::uint8_t;

    void Clear();
    void Add(Layer layer, const WorldHex& hex);
    void Add(Layer layer, const WorldSprite& sprite);
    // Adds a line with round ends, which is sorted by its first point.
    void AddLine(Layer layer, std::span<const Vec3> points, float width, Color color);
    // Adds triangles of three vertices each, which are all sorted by the first vertex.
    void AddTriangles(Layer layer, std::span<const WorldVertex> vertices, const Picture& picture = {});
    // Adds the trail of a moving thing, which widens from nothing at the first point to `width` at the last.
    void AddTrail(Layer layer, std::span<const Vec3> points, float width, Color color);
    // Adds an effect, an animated picture or a label. `draw` draws it around the origin, and it appears at `place`,
    // enlarged by `scale`.
    void AddDrawing(Layer layer, Vec3 place, float scale, std::function<void(Painter&)> draw);

    // The camera's screen starts at the painter's origin. Hexes and lines outside it are left out.
    void Draw(Painter& painter, const Camera& camera);

private:
    struct Line {
        std::size_t firstPoint, pointCount;
        float width;
        Color color;
        bool isTrail;
    };
    struct Triangles {
        std::size_t firstVertex, vertexCount;
        Picture picture;
    };
    struct Placed {
        Vec3 place;
        float scale;
        std::function<void(Painter&)> draw;
    };
    enum class Kind : std::uint8_t { Hex, Sprite, Line, Triangles, Drawing };
    struct Item {
        Vec3 place;
        Layer layer;
        Kind kind;
        std::uint32_t index;
    };
    class Frame;
    // Takes a place in the drawing order for the item that the caller then adds to the list.
    template <class List>
    List& Put(Layer layer, Kind kind, Vec3 place, List& list) {
        items_.push_back({place, layer, kind, static_cast<std::uint32_t>(list.size())});
        return list;
    }

    std::vector<Item> items_;
    std::vector<WorldHex> hexes_;
    std::vector<WorldSprite> sprites_;
    std::vector<Line> lines_;
    std::vector<Triangles> triangles_;
    std::vector<Placed> drawings_;
    std::vector<Vec3> points_;
    std::vector<WorldVertex> vertices_;
    // Used within one frame, and kept to reuse their memory.
    std::vector<std::uint64_t> order_;
    std::vector<Vec2> screenPoints_;
    std::vector<Painter::Vertex> screenVertices_;
};

}  // namespace mapwright
