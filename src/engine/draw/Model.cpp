#include "engine/draw/Model.h"

#include <algorithm>

#include "engine/data/Record.h"

namespace mapwright {
namespace {

constexpr Vec3 toLight{-0.42f, 0.9f, -0.1f};
constexpr float Vec3::* axes[] = {&Vec3::x, &Vec3::y, &Vec3::z};

// The corners of an outline, in a square from -1 to 1. An arch stands on the lower side, a hull points to the right.
std::vector<Vec2> CornersOf(Model::Outline outline) {
    using enum Model::Outline;
    if (outline == Box) return {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
    if (outline == Arch)
        return {{-1, -1}, {1, -1}, {1, 0.1f}, {0.8f, 0.62f}, {0.33f, 1}, {-0.33f, 1}, {-0.8f, 0.62f}, {-1, 0.1f}};
    if (outline == Hull)
        return {{-1, -0.55f},  {-0.8f, -1}, {0.25f, -1}, {0.7f, -0.62f}, {1, 0},
                {0.7f, 0.62f}, {0.25f, 1},  {-0.8f, 1},  {-1, 0.55f}};
    std::vector<Vec2> circle;
    for (float angle = 18; angle < 360; angle += 36) circle.push_back(Towards(angle));
    return circle;
}

Vec3 Unit(Vec3 way) { return way * (1 / std::max(way.Length(), 1e-9f)); }

// Keeps the part of a polygon that lies on one side of the plane x = `at`.
void Cut(std::vector<Vec3>& corners, std::vector<Vec3>& spare, float at, float keptSide) {
    auto inside = [=](Vec3 corner) { return (corner.x - at) * keptSide; };
    if (std::ranges::all_of(corners, [&](Vec3 corner) { return inside(corner) >= 0; })) return;
    spare.clear();
    for (Vec3 last = corners.back(); Vec3 next : corners) {
        if (inside(last) * inside(next) < 0) spare.push_back(Lerp(last, next, (at - last.x) / (next.x - last.x)));
        if (inside(next) >= 0) spare.push_back(next);
        last = next;
    }
    std::swap(corners, spare);
}

Color Lit(Color color, float light, const std::optional<Color>& grey) {
    if (grey) {
        const float level = 0.2f + 0.24f * color.r + 0.47f * color.g + 0.09f * color.b;
        color = {grey->r * level, grey->g * level, grey->b * level, color.a};
    }
    const float level = std::min(0.79f + 0.24f * light, 1.f);
    return {color.r * level, color.g * level, color.b * level, color.a};
}

}  // namespace

void Model::Part::Fields(RecordFields& field) {
    field("from", from);
    field("to", to);
    field("outline", outline);
    field("along", along);
    field("taper", taper);
    field("color", color);
    field("stripe", stripe);
    field("bothSides", bothSides);
}

Model::Model(const std::vector<Part>& parts) {
    for (auto& part : parts) {
        solids_.push_back(Shape(part, 1));
        if (part.bothSides) solids_.push_back(Shape(part, -1));
    }
}

void Model::Fields(RecordFields& field) {
    std::vector<Part> parts;
    field("parts", parts);
    if (field.Reading()) *this = Model(parts);
}

Model::Solid Model::Shape(const Part& part, float side) {
    const Vec3 mirror{1, 1, side};
    auto inBox = [&](Vec3 unit) {
        for (auto axis : axes) unit.*axis = Lerp(part.from.*axis, part.to.*axis, (unit.*axis + 1) / 2) * mirror.*axis;
        return unit;
    };
    // A part along x or z tapers towards its floor, one along y towards its middle.
    auto place = [&](Vec2 corner, float end) {
        const float size = end > 0 ? part.taper : 1, across = corner.x * size, up = (corner.y + 1) * size - 1;
        return inBox(part.along == Along::Y   ? Vec3{across, end, corner.y * size}
                     : part.along == Along::X ? Vec3{end, up, across}
                                              : Vec3{across, up, end});
    };
    Solid solid;
    for (auto axis : axes)
        std::tie(solid.low.*axis, solid.high.*axis) =
            std::minmax({part.from.*axis * mirror.*axis, part.to.*axis * mirror.*axis});

    const auto outline = CornersOf(part.outline);
    const auto along = axes[static_cast<int>(part.along)];
    const float forward = (part.to.*along < part.from.*along ? -1 : 1) * mirror.*along;
    for (float end : {-1.f, 1.f}) {
        auto& cap = solid.faces.emplace_back(Face{.color = part.color});
        cap.normal.*along = end * forward;
        for (Vec2 corner : outline) cap.corners.push_back(place(corner, end));
    }
    if (solid.low.*along == solid.high.*along) return solid;
    const Vec3 middle = (place({}, -1) + place({}, 1)) * 0.5f;
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const Vec2 one = outline[i], next = outline[(i + 1) % outline.size()];
        std::vector corners{place(one, -1), place(next, -1), place(next, 1), place(one, 1)};
        const Vec3 normal = Unit(Cross(corners[1] - corners[0], corners[3] - corners[0]));
        solid.faces.push_back({corners, normal * (Dot(normal, corners[0] - middle) < 0 ? -1.f : 1.f),
                               part.stripe && i % 2 ? part.stripe : part.color});
    }
    return solid;
}

// If a plane separates two boxes, the one on the eye's side covers the other. If another plane says the opposite, they
// don't overlap on the screen.
bool Model::Solid::Covers(const Solid& other, Vec3 toEye) const {
    bool isNearer = false;
    for (auto axis : axes) {
        const float side = static_cast<float>((low.*axis >= other.high.*axis) - (high.*axis <= other.low.*axis));
        if (side * toEye.*axis < 0) return false;
        isNearer |= side * toEye.*axis > 0;
    }
    return isNearer;
}

void Model::SortFromFarToNear(Vec3 toEye) const {
    order_.clear();
    for (auto& solid : solids_) order_.push_back(&solid);
    for (auto rest = order_.begin(); rest != order_.end(); ++rest) {
        auto lowest = std::find_if(rest, order_.end(), [&](auto* solid) {
            return std::none_of(rest, order_.end(), [&](auto* other) { return solid->Covers(*other, toEye); });
        });
        if (lowest != order_.end()) std::rotate(rest, lowest, lowest + 1);
    }
}

void Model::Draw(Painter& painter, const View& view) const {
    const Vec2 heading = Towards(view.heading), roll = Towards(view.roll), pitch = Towards(view.pitch);
    auto fromWorld = [&](Vec3 way) {
        const float ahead = way.x * heading.x + way.z * heading.y;
        return Vec3{ahead * roll.x + way.y * roll.y, way.y * roll.x - ahead * roll.y,
                    way.z * heading.x - way.x * heading.y};
    };
    const Vec3 right = fromWorld({1, 0, 0}), up = fromWorld({0, pitch.x, pitch.y});
    const Vec3 toEye = fromWorld({0, pitch.y, -pitch.x}), light = fromWorld(toLight);

    SortFromFarToNear(toEye);
    for (auto* solid : order_)
        for (auto& face : solid->faces) {
            if (Dot(face.normal, toEye) < 0.04f) continue;
            corners_ = face.corners;
            Cut(corners_, cut_, view.back, 1);
            Cut(corners_, cut_, view.front, -1);
            points_.clear();
            for (Vec3 corner : corners_)
                points_.push_back(painter.ToPixels().Apply({Dot(corner, right), Dot(corner, up)}));
            const Color color = Lit(face.color.value_or(view.paint), Dot(face.normal, light), view.grey);
            AddPolygon(painter.List(), points_, painter.Faded(color), 0);
        }
}

}  // namespace mapwright
