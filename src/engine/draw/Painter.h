#pragma once
#include <cstdint>
#include <map>
#include <span>
#include <string_view>
#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/Picture.h"
#include "engine/draw/PixelShapes.h"
#include "engine/draw/TextLayout.h"
#include "engine/math/Transform.h"

namespace mapwright {

// In files, a single number stands for all four sides.
struct Sides {
    float left = 0, right = 0, top = 0, bottom = 0;
    void Fields(RecordFields& field);
    friend bool operator==(const Sides&, const Sides&) = default;
};

enum class RoundCorners : std::uint8_t { All, Top, Bottom, Left, Right, None };
constexpr auto NamesOf(RoundCorners) {
    using enum RoundCorners;
    return EnumNames<RoundCorners>(
        {{All, "All"}, {Top, "Top"}, {Bottom, "Bottom"}, {Left, "Left"}, {Right, "Right"}, {None, "None"}});
}

// A rounded shape: panel, card, button, pill, bar. Raised things get an edge, a gloss and a shadow.
struct ShapeStyle {
    Color fill;
    Color fillBottom{0, 0, 0, 0};  // unless transparent, the fill runs from `fill` at the top to this
    float radius = 0;              // at most half of the shorter side
    RoundCorners corners = RoundCorners::All;
    Color edge{0, 0, 0, 0};  // the darker lower edge; its `edgeHeight` is part of the shape's height
    float edgeHeight = 0;
    float sink = 0;   // how much of the edge is pressed in, 0 to 1
    float gloss = 0;  // how white the band on the upper part is, 0 to 1; buttons have 0.16
    Color border{0, 0, 0, 0};
    float borderWidth = 0;  // inside the shape
    Color shadow{0, 0, 0, 0};
    Vec2 shadowOffset{0, -6};
    float shadowSoftness = 10;
    void Fields(RecordFields& field);
    friend bool operator==(const ShapeStyle&, const ShapeStyle&) = default;
};

enum class FillFrom : std::uint8_t { Left, Right, Bottom, Top };
constexpr auto NamesOf(FillFrom) {
    using enum FillFrom;
    return EnumNames<FillFrom>({{Left, "Left"}, {Right, "Right"}, {Bottom, "Bottom"}, {Top, "Top"}});
}
enum class PictureFit : std::uint8_t { Stretch, Inside };
constexpr auto NamesOf(PictureFit) {
    return EnumNames<PictureFit>({{PictureFit::Stretch, "Stretch"}, {PictureFit::Inside, "Inside"}});
}

struct PictureStyle {
    Color tint;
    bool grey = false;
    PictureFit fit = PictureFit::Stretch;
    Sides slice;  // these margins of the picture keep their size while the middle stretches
    FillFrom fillFrom = FillFrom::Left;
    float fill = 1;  // how much of it shows, 0 to 1
    Color outline{0, 0, 0, 0};
    float outlineWidth = 0;
    float skew = 0;    // moves the upper edge to the right by this much
    Vec2 tiles{1, 1};  // how often the picture repeats inside its place
    Vec2 scroll;       // moves the repeated picture; 1 is its whole width or height
    void Fields(RecordFields& field);
    friend bool operator==(const PictureStyle&, const PictureStyle&) = default;
};

// A picture that can move smoothly over the screen, since its place isn't rounded to whole pixels.
struct Sprite {
    Vec2 place;              // of its pivot
    Vec2 size;               // negative sides mirror it
    Vec2 pivot{0.5f, 0.5f};  // 0 to 1 from its lower left corner
    float turn = 0;          // degrees, counterclockwise about the pivot
    Color tint;
    bool grey = false;
};

// Draws in interface points: from the lower left corner, y up. The transform applies to places, sizes and widths, the
// alpha and the clips to everything drawn.
class Painter {
public:
    Painter(Pictures& pictures, Fonts& fonts, Atlas& atlas);

    // Starts a frame of this size. One interface point is `pixelsPerPoint` pixels large.
    void Begin(Vec2 pixels, float pixelsPerPoint);
    const DrawList& List() const { return list_; }
    DrawList& List() { return list_; }

    void SetTransform(const Transform& transform);
    // Calls `draw` with a coordinate space of its own, which `inner` places in the current one.
    void Within(const Transform& inner, auto draw) {
        Transform outer = transform_;
        UsePixels(outer * inner);
        draw();
        UsePixels(outer);
    }
    void SetAlpha(float alpha) { alpha_ = alpha; }
    // Calls `draw` with the current alpha multiplied by `part`.
    void WithAlpha(float part, auto draw) {
        const float alpha = alpha_;
        alpha_ *= part;
        draw();
        alpha_ = alpha;
    }
    // For code that writes to the list itself: converts points in the current space to pixels, y down.
    const Transform& ToPixels() const { return transform_; }
    PremultipliedColor Faded(Color color) const { return PremultipliedColor(color, alpha_); }
    // Clips all further drawing to the rectangle (its bounds, if the transform turns it), in addition to the clips
    // already set.
    void PushClip(const Rect& rect);
    void PopClip();
    // True if the clips hide everything inside the rectangle.
    bool Hides(const Rect& rect) const;

    void DrawShape(const Rect& rect, const ShapeStyle& style);
    void DrawPicture(const Picture& picture, const Rect& rect, const PictureStyle& style = {});
    void DrawSprite(const Picture& picture, const Sprite& sprite);
    void DrawText(const TextLayout& text, const Rect& box);

    // These draw shapes with smooth edges. A polygon must be convex; its points may run in either direction.
    void DrawPolygon(std::span<const Vec2> points, Color color);
    void DrawLine(std::span<const Vec2> points, float width, Color color);
    void DrawCircle(Vec2 center, float radius, Color color);

    struct Vertex {
        Vec2 place;
        Color color;
        Vec2 texture;  // 0 to 1 from the picture's lower left corner
    };
    // Three vertices for each triangle; the edges are hard.
    void DrawTriangles(std::span<const Vertex> vertices, const Picture& picture = {});

private:
    // A rectangle with coordinates of its own: pixels from its upper left corner, y down. An upright one is placed on
    // whole pixels, so that its edges are sharp.
    struct PixelBox {
        Vec2 size;
        Transform toScreen;
    };
    // A part of a row or column: where it starts and ends, and the texels that it is drawn from.
    struct Stretch {
        float from, to, texelFrom, texelTo;
    };
    static std::array<Vec2, 4> CellCorners(const PixelBox& box, const Stretch& column, const Stretch& row);
    static TexelRect CellTexels(const AtlasRegion& region, const Stretch& column, const Stretch& row);
    using Stretches = std::vector<Stretch>;
    // Describes a small box in the atlas with rounded or soft corners. Larger boxes are drawn by stretching its middle.
    struct Corner {
        int radius, softness, ring;
        int Outside() const { return (softness + 1) / 2 + 1; }
        int Inside() const { return std::max({radius, (softness + 1) / 2, ring}); }
        auto operator<=>(const Corner&) const = default;
    };

    void UsePixels(const Transform& toPixels);
    float Scale() const { return transform_.y.Length(); }
    int Pixels(float points) const { return static_cast<int>(std::lround(points * Scale())); }
    bool ShowsNothing() const { return alpha_ <= 0 || transform_.Determinant() == 0; }
    PixelRect Bounds(const Rect& rect) const;
    PixelBox Place(const Rect& rect) const;
    const AtlasRegion& CornerPixels(const Corner& corner);
    void DrawBox(const Rect& rect, Corner corner, RoundCorners rounded, Color top, Color bottom);
    void DrawFace(const Rect& face, const ShapeStyle& style);
    void DrawOutline(const Picture& picture, const PixelBox& box, const PictureStyle& style);
    void DrawGrid(const PixelBox& box, const AtlasRegion& region, PremultipliedColor color);
    void DrawGlyphs(const TextLayout& text, const Rect& box, const Fonts::GlyphLook& look, Vec2 offset,
                    const Color* color);
    std::span<const Vec2> ToScreen(std::span<const Vec2> points);

    Pictures& pictures_;
    Fonts& fonts_;
    Atlas& atlas_;
    DrawList list_;
    Transform toPixels_, transform_;  // to pixels, from the screen's points and from the current space
    bool isUpright_ = true;
    float pixelsPerPoint_ = 1;
    float alpha_ = 1;
    std::vector<PixelRect> clips_;
    std::map<Corner, AtlasRegion> corners_;
    Stretches columns_, rows_;
    std::vector<Vec2> points_;
};

}  // namespace mapwright
