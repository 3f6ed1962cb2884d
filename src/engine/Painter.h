#pragma once
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "engine/DrawList.h"
#include "engine/Picture.h"
#include "engine/TextLayout.h"
#include "engine/Transform.h"

namespace mapwright {

struct AtlasRegion;

struct Sides {
    float left = 0, right = 0, top = 0, bottom = 0;
    friend bool operator==(const Sides&, const Sides&) = default;
};

enum class RoundCorners : std::uint8_t { All, Top, Bottom, Left, Right, None };

// A rounded shape: panel, card, button, pill, bar. Raised things get an edge, a gloss and a shadow.
struct ShapeStyle {
    Color fill;
    Color fillBottom{0, 0, 0, 0};  // with an alpha, the fill runs from `fill` at the top to this
    float radius = 0;              // at most half of the shorter side
    RoundCorners corners = RoundCorners::All;
    Color edge{0, 0, 0, 0};  // the darker lower edge, `edgeHeight` of the shape's own height
    float edgeHeight = 0;
    float sink = 0;   // how much of the edge is pressed in, 0 to 1
    float gloss = 0;  // strength of the lighter band on the upper half, 0 to 1
    Color border{0, 0, 0, 0};
    float borderWidth = 0;  // inside the shape
    Color shadow{0, 0, 0, 0};
    Vec2 shadowOffset{0, -6};
    float shadowSoftness = 10;
    friend bool operator==(const ShapeStyle&, const ShapeStyle&) = default;
};

enum class FillFrom : std::uint8_t { Left, Right, Bottom, Top };
enum class PictureFit : std::uint8_t { Stretch, Inside };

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
    Vec2 scroll;       // moves the repeated picture, in pictures
    friend bool operator==(const PictureStyle&, const PictureStyle&) = default;
};

// Draws in interface points: from the lower left corner, y up. Places, sizes and widths go through the transform;
// everything drawn is multiplied by the alpha and cut by the clips.
class Painter {
public:
    Painter(Pictures& pictures, Fonts& fonts, Atlas& atlas);
    ~Painter();

    // Starts a frame of this many pixels. Points are `pixelsPerPoint` pixels large.
    void Begin(Vec2 pixels, float pixelsPerPoint);
    const DrawList& List() const { return list_; }
    DrawList& List() { return list_; }

    void SetTransform(const Transform& transform);
    void SetAlpha(float alpha) { alpha_ = alpha; }
    // Cuts all further drawing to the rectangle (its bounds, if the transform turns it) and to the clips around it.
    void PushClip(const Rect& rect);
    void PopClip();
    // True if nothing inside the rectangle can show.
    bool Hides(const Rect& rect) const;

    void DrawShape(const Rect& rect, const ShapeStyle& style);
    void DrawPicture(const Picture& picture, const Rect& rect, const PictureStyle& style = {});
    void DrawText(const TextLayout& text, const Rect& box);

    // Soft-edged, convex, in either direction.
    void DrawPolygon(std::span<const Vec2> points, Color color);
    void DrawLine(std::span<const Vec2> points, float width, Color color);
    void DrawCircle(Vec2 center, float radius, Color color);

    struct Vertex {
        Vec2 place;
        Color color;
        Vec2 texture;  // 0 to 1 from the picture's lower left corner
    };
    // Three vertices each, hard-edged.
    void DrawTriangles(std::span<const Vertex> vertices, const Picture& picture = {});

private:
    struct Hidden;
    Pictures& pictures_;
    Fonts& fonts_;
    Atlas& atlas_;
    DrawList list_;
    Transform transform_, toPixels_;
    float pixelsPerPoint_ = 1;
    float alpha_ = 1;
    std::vector<PixelRect> clips_;
};

}  // namespace mapwright
