#include "engine/draw/WorldBatch.h"

#include <bit>
#include <numbers>

#include "engine/draw/ShapeWriter.h"

namespace mapwright {
namespace {

constexpr Color white;
constexpr PremultipliedColor clear{0, 0, 0, 0};
constexpr std::uint32_t corners = 6;

// Converts a float to a whole number that grows as the float shrinks.
std::uint32_t Descending(float value) {
    auto bits = std::bit_cast<std::uint32_t>(value);
    return bits >> 31 ? bits : ~(bits | 0x80000000u);
}

// A hexagon of radius 1 on the screen. Its edges fade over one pixel around it, so that there is no gap between
// neighbours.
struct Hexagon {
    Vec2 corner[corners], rim[corners];

    void Add(DrawList& list, Vec2 middle, float radius, PremultipliedColor color) const {
        ShapeWriter writer{list.Add(list.Page(), 2 * corners, 3 * (corners - 2) + 6 * corners)};
        const std::uint32_t first = writer.room.firstVertex;
        for (std::uint32_t i = 0; i < corners; ++i) {
            const Vec2 place = middle + corner[i] * radius;
            writer.Vertex(place, color);
            writer.Vertex(place + rim[i], clear);
        }
        for (std::uint32_t i = 2; i < corners; ++i) writer.Triangle(first, first + 2 * (i - 1), first + 2 * i);
        for (std::uint32_t i = 0; i < corners; ++i) {
            const std::uint32_t a = first + 2 * i, b = first + 2 * ((i + 1) % corners);
            writer.Quad(a, a + 1, b + 1, b);
        }
    }

    // Adds the area between an inner and an outer hexagon along these edges. The near half of the outer one is moved by
    // `down`.
    void AddBand(DrawList& list, Vec2 middle, float inner, float outer, Vec2 down, int edges,
                 PremultipliedColor color) const {
        if (edges == 0) return;
        ShapeWriter writer{list.Add(list.Page(), 3 * corners, 12 * std::popcount(static_cast<unsigned>(edges)))};
        const std::uint32_t first = writer.room.firstVertex;
        for (std::uint32_t i = 0; i < corners; ++i) {
            const Vec2 place = middle + corner[i] * outer + (corner[i].y > 0 ? down : Vec2{});
            writer.Vertex(middle + corner[i] * inner, color);
            writer.Vertex(place, color);
            writer.Vertex(place + rim[i], clear);
        }
        for (std::uint32_t edge = 0; edge < corners; ++edge) {  // clockwise, while corners run counterclockwise
            if ((edges >> edge & 1) == 0) continue;
            const std::uint32_t next = (corners - edge) % corners, last = (next + corners - 1) % corners;
            const std::uint32_t a = first + 3 * last, b = first + 3 * next;
            writer.Quad(a, a + 1, b + 1, b);
            writer.Quad(a + 1, a + 2, b + 2, b + 1);
        }
    }
};

}  // namespace

// Draws one frame of a batch.
class WorldBatch::Frame {
public:
    Frame(WorldBatch& batch, Painter& painter, const Camera& camera)
        : batch_(batch), painter_(painter), camera_(camera), base_(painter.ToPixels()) {
        auto project = [&](Vec3 place) { return camera.WorldToScreen(place); };
        auto middle = project({});
        auto axis = [&](Vec3 unit) { return project(unit).point - middle.point; };
        origin_ = middle.point;
        x_ = axis({1, 0, 0});
        y_ = axis({0, 1, 0});
        z_ = axis({0, 0, 1});
        depth_ = {project({1, 0, 0}).depth - middle.depth, project({0, 1, 0}).depth - middle.depth,
                  project({0, 0, 1}).depth - middle.depth};
        up_ = base_.ApplyToVector(y_);
        for (std::uint32_t i = 0; i < corners; ++i) {
            float angle = (static_cast<float>(i) + 0.5f) * std::numbers::pi_v<float> / 3;
            hexagon_.corner[i] = base_.ApplyToVector(x_ * std::cos(angle) + z_ * std::sin(angle));
        }
        for (std::uint32_t i = 0; i < corners; ++i) {
            auto outwards = [&](std::uint32_t from) {
                Vec2 along = hexagon_.corner[(from + 1) % corners] - hexagon_.corner[from % corners];
                return Vec2{-along.y, along.x} / along.Length();
            };
            Vec2 sum = outwards(i) + outwards(i + corners - 1);
            hexagon_.rim[i] = sum * (2 / sum.SquaredLength());
        }
    }

    void Run() {
        Sort();
        for (auto key : batch_.order_) {
            auto& item = batch_.items_[key & indexMask];
            switch (item.kind) {
                case Kind::Hex:
                    Draw(batch_.hexes_[item.index]);
                    break;
                case Kind::Sprite:
                    Draw(batch_.sprites_[item.index]);
                    break;
                case Kind::Line:
                    Draw(batch_.lines_[item.index]);
                    break;
                case Kind::Triangles:
                    Draw(batch_.triangles_[item.index]);
                    break;
                case Kind::Drawing:
                    Draw(batch_.drawings_[item.index]);
                    break;
            }
        }
    }

private:
    static constexpr std::uint64_t indexMask = (1 << 24) - 1;

    Vec2 Point(Vec3 place) const { return origin_ + x_ * place.x + y_ * place.y + z_ * place.z; }

    void Sort() {
        auto& order = batch_.order_;
        order.clear();
        for (std::uint64_t i = 0; auto& item : batch_.items_) {
            auto depth = std::uint64_t{Descending(Dot(depth_, item.place))};
            order.push_back(std::uint64_t{item.layer} << 56 | depth << 24 | i++);
        }
        std::ranges::sort(order);
    }

    bool IsOffScreen(std::span<const Vec2> points, float reach) const {
        const auto [left, right] = std::ranges::minmax(points, {}, &Vec2::x);
        const auto [low, high] = std::ranges::minmax(points, {}, &Vec2::y);
        return right.x < -reach || high.y < -reach || left.x > camera_.screen.x + reach ||
               low.y > camera_.screen.y + reach;
    }

    void Draw(const WorldHex& hex) {
        Vec2 point = Point(hex.place);
        if (IsOffScreen({&point, 1}, (hex.radius + hex.height) * x_.x)) return;
        constexpr std::uint8_t withSides = 0b001111;  // the far edges have none
        constexpr float sheenRadius = 0.89f;
        auto& list = painter_.List();
        Vec2 middle = base_.Apply(point);
        if (hex.height > 0)
            hexagon_.AddBand(list, middle, hex.radius, hex.radius, up_ * -hex.height, hex.edges & withSides,
                             painter_.Faded(hex.side));
        const auto face = painter_.Faded(hex.face);
        if (hex.hole > 0)
            hexagon_.AddBand(list, middle, hex.hole, hex.radius, {}, hex.edges, face);
        else
            hexagon_.Add(list, middle, hex.radius, face);
        if (hex.sheen <= 0) return;
        // Opaque colours are drawn several times as fast.
        const Color sheen = face.a == 255 ? Lerp(hex.face, white, hex.sheen) : Color{1, 1, 1, hex.sheen * hex.face.a};
        hexagon_.Add(list, middle, hex.radius * sheenRadius, painter_.Faded(sheen));
    }

    void Draw(const WorldSprite& sprite) {
        painter_.DrawSprite(sprite.picture, {Point(sprite.place), sprite.size * x_.x, sprite.pivot, sprite.turn,
                                             sprite.tint, sprite.grey});
    }

    void Draw(const Line& line) {
        points_.clear();
        for (std::size_t i = 0; i < line.pointCount; ++i) points_.push_back(Point(batch_.points_[line.firstPoint + i]));
        if (IsOffScreen(points_, line.width * x_.x)) return;
        if (line.isTrail)
            DrawTrail(line.width * x_.x, line.color);
        else
            painter_.DrawLine(points_, line.width * x_.x, line.color);
    }

    void DrawTrail(float width, Color color) {
        vertices_.clear();
        auto last = static_cast<float>(points_.size() - 1);
        for (std::size_t i = 1; i < points_.size(); ++i) {
            Vec2 way = points_[i] - points_[i - 1];
            Vec2 side = Vec2{-way.y, way.x} * (width / 2 / std::max(way.Length(), 1e-3f));
            auto vertex = [&](std::size_t point, float direction) {
                float part = static_cast<float>(point) / last;
                return Painter::Vertex{
                    points_[point] + side * (direction * part), {color.r, color.g, color.b, color.a * part}, {}};
            };
            for (auto& corner :
                 {vertex(i - 1, -1), vertex(i, -1), vertex(i, 1), vertex(i - 1, -1), vertex(i, 1), vertex(i - 1, 1)})
                vertices_.push_back(corner);
        }
        painter_.DrawTriangles(vertices_);
    }

    void Draw(const Triangles& triangles) {
        vertices_.clear();
        for (std::size_t i = 0; i < triangles.vertexCount; ++i) {
            auto& vertex = batch_.vertices_[triangles.firstVertex + i];
            vertices_.push_back({Point(vertex.place), vertex.color, vertex.texture});
        }
        painter_.DrawTriangles(vertices_, triangles.picture);
    }

    void Draw(const Placed& drawing) {
        painter_.Within({{drawing.scale, 0}, {0, drawing.scale}, Point(drawing.place)},
                        [&] { drawing.draw(painter_); });
    }

    WorldBatch& batch_;
    Painter& painter_;
    const Camera& camera_;
    const Transform base_;
    Vec2 origin_, x_, y_, z_, up_;
    Vec3 depth_;
    Hexagon hexagon_;
    std::vector<Vec2>& points_ = batch_.screenPoints_;
    std::vector<Painter::Vertex>& vertices_ = batch_.screenVertices_;
};

void WorldBatch::Clear() {
    items_.clear();
    hexes_.clear();
    sprites_.clear();
    lines_.clear();
    triangles_.clear();
    drawings_.clear();
    points_.clear();
    vertices_.clear();
}

void WorldBatch::Add(Layer layer, const WorldHex& hex) { Put(layer, Kind::Hex, hex.place, hexes_).push_back(hex); }

void WorldBatch::Add(Layer layer, const WorldSprite& sprite) {
    Put(layer, Kind::Sprite, sprite.place, sprites_).push_back(sprite);
}

void WorldBatch::AddLine(Layer layer, std::span<const Vec3> points, float width, Color color) {
    if (points.empty()) return;
    Put(layer, Kind::Line, points[0], lines_).push_back({points_.size(), points.size(), width, color, false});
    points_.insert(points_.end(), points.begin(), points.end());
}

void WorldBatch::AddTrail(Layer layer, std::span<const Vec3> points, float width, Color color) {
    if (points.size() < 2) return;
    AddLine(layer, points, width, color);
    lines_.back().isTrail = true;
}

void WorldBatch::AddTriangles(Layer layer, std::span<const WorldVertex> vertices, const Picture& picture) {
    if (vertices.empty()) return;
    Put(layer, Kind::Triangles, vertices[0].place, triangles_).push_back({vertices_.size(), vertices.size(), picture});
    vertices_.insert(vertices_.end(), vertices.begin(), vertices.end());
}

void WorldBatch::AddDrawing(Layer layer, Vec3 place, float scale, std::function<void(Painter&)> draw) {
    Put(layer, Kind::Drawing, place, drawings_).push_back({place, scale, std::move(draw)});
}

void WorldBatch::Draw(Painter& painter, const Camera& camera) {
    if (camera.isOn) Frame(*this, painter, camera).Run();
}

}  // namespace mapwright
