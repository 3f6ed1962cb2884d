#include "engine/draw/Painter.h"

namespace mapwright {
namespace {

// True while another thread is still drawing the picture.
bool IsBeingDrawn(const AtlasRegion& region) { return region.width == 0; }

Rect FitInside(const Rect& rect, Vec2 size) {
    float scale = std::min(rect.width / size.x, rect.height / size.y);
    Vec2 fitted = size * scale, corner = rect.Center() - fitted / 2;
    return {corner.x, corner.y, fitted.x, fitted.y};
}

// Keeps the size of both ends and stretches what lies between them.
void Slice(auto& stretches, float length, float texels, float natural, float start, float end) {
    float texelsPerPixel = texels / natural, shrink = std::min(1.f, length / std::max(start + end, 1e-3f));
    float texelStart = start * texelsPerPixel, texelEnd = texels - end * texelsPerPixel;
    start *= shrink;
    end = length - end * shrink;
    stretches = {{0, start, 0, texelStart}, {start, end, texelStart, texelEnd}, {end, length, texelEnd, texels}};
}

void Repeat(auto& stretches, float length, float texels, float tile, float scroll) {
    stretches.clear();
    for (float from = -(scroll - std::floor(scroll)) * tile; from < length - 0.01f; from += tile)
        stretches.push_back({from, from + tile, 0, texels});
}

void CutOff(auto& stretches, float from, float to) {
    std::erase_if(stretches, [&](auto& each) { return each.to <= from || each.from >= to || each.from >= each.to; });
    for (auto& each : stretches) {
        float texelsPerPixel = (each.texelTo - each.texelFrom) / (each.to - each.from);
        if (each.from < from) each.texelFrom += (from - std::exchange(each.from, from)) * texelsPerPixel;
        if (each.to > to) each.texelTo -= (std::exchange(each.to, to) - to) * texelsPerPixel;
    }
}

// Returns the upper left and lower right corner, y down, of the part that is visible when a picture is filled to
// `share`.
std::pair<Vec2, Vec2> FilledPart(Vec2 size, FillFrom side, float share) {
    const Vec2 shown = size * std::min(share, 1.f);
    switch (side) {
        case FillFrom::Left:
            return {{}, {shown.x, size.y}};
        case FillFrom::Right:
            return {{size.x - shown.x, 0}, size};
        case FillFrom::Top:
            return {{}, {size.x, shown.y}};
        case FillFrom::Bottom:
            return {{0, size.y - shown.y}, size};
    }
    return {{}, size};
}

}  // namespace

void Painter::DrawPicture(const Picture& picture, const Rect& rect, const PictureStyle& style) {
    const float beyond = style.outlineWidth + std::abs(style.skew);
    if (Hides({rect.x - beyond, rect.y - beyond, rect.width + 2 * beyond, rect.height + 2 * beyond})) return;
    if (!picture || ShowsNothing() || style.fill <= 0) return;
    auto box = Place(style.fit == PictureFit::Inside ? FitInside(rect, picture.Size()) : rect);
    if (box.size.x <= 0 || box.size.y <= 0) return;
    if (style.skew != 0) {
        float skew = style.skew * Scale();
        box.toScreen.origin += box.toScreen.x * skew;
        box.toScreen.y -= box.toScreen.x * (skew / box.size.y);
    }
    if (style.outline.a > 0) DrawOutline(picture, box, style);

    bool isSliced = style.slice != Sides{};
    Vec2 tile = isSliced ? picture.Size() * Scale() : box.size / style.tiles.x;
    if (!isSliced) tile.y = box.size.y / style.tiles.y;
    auto region = pictures_.Pixels(picture, tile, style.grey ? Pictures::Look::Grey : Pictures::Look::Plain);
    if (IsBeingDrawn(region)) return;

    auto width = static_cast<float>(region.width), height = static_cast<float>(region.height);
    if (isSliced) {
        Slice(columns_, box.size.x, width, tile.x, style.slice.left * Scale(), style.slice.right * Scale());
        Slice(rows_, box.size.y, height, tile.y, style.slice.top * Scale(), style.slice.bottom * Scale());
    } else {
        Repeat(columns_, box.size.x, width, tile.x, style.scroll.x);
        Repeat(rows_, box.size.y, height, tile.y, -style.scroll.y);
    }
    const auto [from, to] = FilledPart(box.size, style.fillFrom, style.fill);
    CutOff(columns_, from.x, to.x);
    CutOff(rows_, from.y, to.y);
    DrawGrid(box, region, Faded(style.tint));
}

void Painter::DrawOutline(const Picture& picture, const PixelBox& box, const PictureStyle& style) {
    int outset = std::max(1, Pixels(style.outlineWidth));
    auto region = pictures_.Pixels(picture, box.size, Pictures::Look::Silhouette, outset);
    if (IsBeingDrawn(region)) return;
    // The pixels may have been made for another size.
    auto inner = static_cast<float>(region.width - 2 * outset);
    float margin = static_cast<float>(outset) * box.size.x / std::max(1.f, inner);
    columns_ = {{-margin, box.size.x + margin, 0, static_cast<float>(region.width)}};
    rows_ = {{-margin, box.size.y + margin, 0, static_cast<float>(region.height)}};
    DrawGrid(box, region, Faded(style.outline));
}

void Painter::DrawSprite(const Picture& picture, const Sprite& sprite) {
    if (!picture || ShowsNothing()) return;
    Vec2 unit = sprite.turn == 0 ? Vec2{1, 0} : Towards(sprite.turn);
    Vec2 across = transform_.ApplyToVector(unit * sprite.size.x);
    Vec2 up = transform_.ApplyToVector(Vec2{-unit.y, unit.x} * sprite.size.y);
    Vec2 corner = transform_.Apply(sprite.place) - across * sprite.pivot.x - up * sprite.pivot.y;
    // Anything this large or far away is out of sight, and its coordinates might not fit into an int.
    if (!(corner.Length() + across.Length() + up.Length() < 1e6f)) return;
    auto whole = [](float value) { return static_cast<int>(value); };
    PixelRect reach{whole(corner.x + std::min({0.f, across.x, up.x, across.x + up.x})),
                    whole(corner.y + std::min({0.f, across.y, up.y, across.y + up.y})),
                    whole(corner.x + std::max({0.f, across.x, up.x, across.x + up.x})) + 1,
                    whole(corner.y + std::max({0.f, across.y, up.y, across.y + up.y})) + 1};
    if (clips_.back().Intersection(reach).Empty()) return;
    auto region = pictures_.Pixels(picture, {across.Length(), up.Length()},
                                   sprite.grey ? Pictures::Look::Grey : Pictures::Look::Plain);
    if (IsBeingDrawn(region)) return;
    auto x = static_cast<float>(region.x), y = static_cast<float>(region.y);
    AddQuad(list_, region.page, {corner + up, corner + up + across, corner + across, corner},
            {x, y, x + static_cast<float>(region.width), y + static_cast<float>(region.height)}, Faded(sprite.tint));
}

void Painter::DrawTriangles(std::span<const Vertex> vertices, const Picture& picture) {
    if (ShowsNothing()) return;
    AtlasRegion region{list_.Page()};
    if (picture) region = pictures_.Pixels(picture, picture.Size() * Scale());
    if (picture && IsBeingDrawn(region)) return;
    auto room = list_.Add(region.page, vertices.size(), vertices.size());
    for (std::uint32_t i = 0; auto& vertex : vertices) {
        Vec2 texel{static_cast<float>(region.x) + vertex.texture.x * static_cast<float>(region.width),
                   static_cast<float>(region.y) + (1 - vertex.texture.y) * static_cast<float>(region.height)};
        room.vertices[i] = {transform_.Apply(vertex.place), picture ? texel : Atlas::whiteTexel, Faded(vertex.color)};
        room.indices[i] = room.firstVertex + i;
        ++i;
    }
}

}  // namespace mapwright
