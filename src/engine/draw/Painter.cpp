#include "engine/draw/Painter.h"

#include <numbers>

namespace mapwright {
namespace {

// How much of a pixel a box covers whose edge lies `distance` outside of the pixel's middle.
float Coverage(float distance, float softness) {
    if (softness == 0) return std::clamp(0.5f - distance, 0.f, 1.f);
    float share = std::clamp(0.5f - distance / softness, 0.f, 1.f);
    return share * share * (3 - 2 * share);
}

// Another thread is at work on the picture.
bool IsStillDrawn(const AtlasRegion& region) { return region.width == 0; }

Rect FitInside(const Rect& rect, Vec2 size) {
    float scale = std::min(rect.width / size.x, rect.height / size.y);
    Vec2 fitted = size * scale, corner = rect.Center() - fitted / 2;
    return {corner.x, corner.y, fitted.x, fitted.y};
}

// Where the lines of a text begin in its box, and how far down each line's glyphs lie.
Vec2 LineStart(const TextLayout& text, const TextLayout::Line& line, const Rect& box) {
    auto share = [](auto align) { return static_cast<float>(align) / 2; };
    auto& style = text.Style();
    return {box.x + (box.width - line.width) * share(style.horizontal),
            box.y + box.height - (box.height - text.Size().y) * share(style.vertical)};
}

// Visits the parts of one kind with the place from which their line counts.
template <class Part, class Visit>
void ForEachPart(const TextLayout& text, const Rect& box, const std::vector<Part>& parts,
                 std::uint32_t TextLayout::Line::*first, Visit visit) {
    auto& lines = text.Lines();
    for (std::size_t i = 0; i < lines.size(); ++i) {
        std::size_t end = i + 1 < lines.size() ? lines[i + 1].*first : parts.size();
        Vec2 start = LineStart(text, lines[i], box);
        for (std::size_t part = lines[i].*first; part < end; ++part) visit(parts[part], start);
    }
}

}  // namespace

Painter::Painter(Pictures& pictures, Fonts& fonts, Atlas& atlas) : pictures_(pictures), fonts_(fonts), atlas_(atlas) {}

void Painter::Begin(Vec2 pixels, float pixelsPerPoint) {
    pictures_.BeginFrame();
    fonts_.BeginFrame();
    list_.Clear();
    pixelsPerPoint_ = pixelsPerPoint;
    toPixels_ = {{pixelsPerPoint, 0}, {0, -pixelsPerPoint}, {0, pixels.y}};
    clips_ = {{0, 0, static_cast<int>(pixels.x), static_cast<int>(pixels.y)}};
    list_.SetClip(clips_.back());
    SetTransform({});
    SetAlpha(1);
}

void Painter::SetTransform(const Transform& transform) { UsePixels(toPixels_ * transform); }

void Painter::UsePixels(const Transform& toPixels) {
    transform_ = toPixels;
    isUpright_ = transform_.x.y == 0 && transform_.y.x == 0 && transform_.x.x > 0 && transform_.y.y < 0;
}

void Painter::PushClip(const Rect& rect) {
    clips_.push_back(clips_.back().Intersection(Bounds(rect)));
    list_.SetClip(clips_.back());
}

void Painter::PopClip() {
    clips_.pop_back();
    list_.SetClip(clips_.back());
}

bool Painter::Hides(const Rect& rect) const { return clips_.back().Intersection(Bounds(rect)).Empty(); }

PixelRect Painter::Bounds(const Rect& rect) const {
    Vec2 right = transform_.ApplyToVector({rect.width, 0}), up = transform_.ApplyToVector({0, rect.height});
    Vec2 corner = transform_.Apply({rect.x, rect.y});
    auto whole = [](float value) { return static_cast<int>(std::lround(std::clamp(value, -1e6f, 1e6f))); };
    return {whole(corner.x + std::min(right.x, 0.f) + std::min(up.x, 0.f)),
            whole(corner.y + std::min(right.y, 0.f) + std::min(up.y, 0.f)),
            whole(corner.x + std::max(right.x, 0.f) + std::max(up.x, 0.f)),
            whole(corner.y + std::max(right.y, 0.f) + std::max(up.y, 0.f))};
}

Painter::PixelBox Painter::Place(const Rect& rect) const {
    Vec2 upperLeft = transform_.Apply({rect.x, rect.y + rect.height});
    if (isUpright_) {
        Vec2 origin = Rounded(upperLeft);
        return {Rounded(transform_.Apply({rect.x + rect.width, rect.y})) - origin, Transform::Move(origin)};
    }
    Vec2 scale{transform_.x.Length(), transform_.y.Length()};
    return {{rect.width * scale.x, rect.height * scale.y},
            {transform_.x / scale.x, transform_.y / -scale.y, upperLeft}};
}

std::array<Vec2, 4> Painter::CellCorners(const PixelBox& box, const Stretch& column, const Stretch& row) {
    auto& space = box.toScreen;
    return {space.Apply({column.from, row.from}), space.Apply({column.to, row.from}), space.Apply({column.to, row.to}),
            space.Apply({column.from, row.to})};
}

TexelRect Painter::CellTexels(const AtlasRegion& region, const Stretch& column, const Stretch& row) {
    auto left = static_cast<float>(region.x), top = static_cast<float>(region.y);
    return {left + column.texelFrom, top + row.texelFrom, left + column.texelTo, top + row.texelTo};
}

// Draws what columns_ and rows_ cut out of the region.
void Painter::DrawGrid(const PixelBox& box, const AtlasRegion& region, PremultipliedColor color) {
    for (auto& row : rows_)
        for (auto& column : columns_)
            AddQuad(list_, region.page, CellCorners(box, column, row), CellTexels(region, column, row), color);
}

// ---- Shapes

const AtlasRegion& Painter::CornerPixels(const Corner& corner) {
    auto [found, isNew] = corners_.try_emplace(corner);
    if (!isNew) return found->second;
    int half = corner.Outside() + corner.Inside(), side = 2 * half;
    auto radius = static_cast<float>(corner.radius), softness = static_cast<float>(corner.softness);
    float straight = static_cast<float>(corner.Inside()) - radius;
    std::vector<std::uint32_t> pixels;
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            auto beyond = [&](int place) { return std::abs(static_cast<float>(place - half) + 0.5f) - straight; };
            Vec2 way{beyond(x), beyond(y)};
            float distance = Vec2{std::max(way.x, 0.f), std::max(way.y, 0.f)}.Length() +
                             std::min(std::max(way.x, way.y), 0.f) - radius;
            float coverage = Coverage(distance, softness);
            if (corner.ring > 0) coverage -= Coverage(distance + static_cast<float>(corner.ring), softness);
            pixels.push_back(static_cast<std::uint32_t>(std::lround(coverage * 255)) * 0x01010101u);
        }
    return found->second = atlas_.Add(pixels.data(), side, side);
}

void Painter::DrawBox(const Rect& rect, Corner corner, RoundCorners rounded, Color top, Color bottom) {
    auto box = Place(rect);
    if (box.size.x <= 0 || box.size.y <= 0) return;
    corner.radius = std::min(corner.radius, static_cast<int>(std::min(box.size.x, box.size.y) / 2));
    if (rounded == RoundCorners::None) corner.radius = 0;
    auto& region = CornerPixels(corner);
    auto outside = static_cast<float>(corner.Outside()), half = static_cast<float>(region.width) / 2;
    // On whole pixels, hard edges need no texels outside of the box to be smooth.
    bool isCrisp = isUpright_ && corner.softness == 0;
    float shown = isCrisp ? 0 : outside;
    auto cut = [&](Stretches& stretches, float length, bool roundStart, bool roundEnd) {
        float inner = std::min(half - outside, length / 2);
        float start = roundStart ? inner : 0, end = roundEnd ? length - inner : length;
        stretches.clear();
        if (roundStart) stretches.push_back({-shown, start, outside - shown, outside + inner});
        if (end > start) stretches.push_back({start, end, half, half});
        if (roundEnd)
            stretches.push_back({end, length + shown, 2 * half - outside - inner, 2 * half - outside + shown});
    };
    cut(columns_, box.size.x, rounded != RoundCorners::Right, rounded != RoundCorners::Left);
    cut(rows_, box.size.y, rounded != RoundCorners::Bottom, rounded != RoundCorners::Top);

    constexpr TexelRect white{Atlas::whiteTexel.x, Atlas::whiteTexel.y, Atlas::whiteTexel.x, Atlas::whiteTexel.y};
    for (auto& row : rows_) {
        auto colorAt = [&](float y) { return Faded(Lerp(top, bottom, std::clamp(y / box.size.y, 0.f, 1.f))); };
        PremultipliedColor upper = colorAt(row.from), lower = top == bottom ? upper : colorAt(row.to);
        for (auto& column : columns_) {
            bool inColumn = column.texelFrom == column.texelTo, inRow = row.texelFrom == row.texelTo;
            if (inColumn && inRow && corner.ring > 0) continue;
            bool isPlain = corner.ring == 0 && (isCrisp ? inColumn || inRow : inColumn && inRow);
            AddQuad(list_, region.page, CellCorners(box, column, row),
                    isPlain ? white : CellTexels(region, column, row), upper, lower);
        }
    }
}

void Painter::DrawShape(const Rect& rect, const ShapeStyle& style) {
    if (ShowsNothing()) return;
    float sunk = style.edgeHeight * style.sink;
    Rect body{rect.x, rect.y, rect.width, rect.height - sunk};
    if (style.shadow.a > 0) {
        Rect shadow = body;
        shadow.x += style.shadowOffset.x;
        shadow.y += style.shadowOffset.y;
        DrawBox(shadow, {Pixels(style.radius), Pixels(style.shadowSoftness), 0}, RoundCorners::All, style.shadow,
                style.shadow);
    }
    if (style.edgeHeight <= 0) return DrawFace(body, style);
    if (style.edge.a > 0) DrawBox(body, {Pixels(style.radius), 0, 0}, style.corners, style.edge, style.edge);
    float visible = style.edgeHeight - sunk;
    DrawFace({body.x, body.y + visible, body.width, body.height - visible}, style);
}

void Painter::DrawFace(const Rect& face, const ShapeStyle& style) {
    Corner corner{Pixels(style.radius), 0, 0};
    if (style.fill.a > 0 || style.fillBottom.a > 0)
        DrawBox(face, corner, style.corners, style.fill, style.fillBottom.a > 0 ? style.fillBottom : style.fill);
    if (style.gloss > 0) {
        constexpr float margin = 8, above = 6, share = 0.38f;
        Rect band{face.x + margin, face.y + face.height * (1 - share) - above, face.width - 2 * margin,
                  face.height * share};
        Color white{1, 1, 1, style.gloss};
        DrawBox(band, {Pixels(std::max(0.f, style.radius - margin)), 0, 0}, RoundCorners::All, white, white);
    }
    if (style.border.a > 0 && style.borderWidth > 0) {
        corner.ring = std::max(1, Pixels(style.borderWidth));
        DrawBox(face, corner, style.corners, style.border, style.border);
    }
}

// ---- Pictures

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
    if (IsStillDrawn(region)) return;

    auto slice = [&](Stretches& stretches, float length, float texels, float natural, float start, float end) {
        start *= Scale();
        end *= Scale();
        float texelsPerPixel = texels / natural, shrink = std::min(1.f, length / std::max(start + end, 1e-3f));
        float texelStart = start * texelsPerPixel, texelEnd = texels - end * texelsPerPixel;
        start *= shrink;
        end = length - end * shrink;
        stretches = {{0, start, 0, texelStart}, {start, end, texelStart, texelEnd}, {end, length, texelEnd, texels}};
    };
    auto repeat = [](Stretches& stretches, float length, float texels, float tile, float scroll) {
        stretches.clear();
        for (float from = -(scroll - std::floor(scroll)) * tile; from < length - 0.01f; from += tile)
            stretches.push_back({from, from + tile, 0, texels});
    };
    // Keeps what lies between two places.
    auto keep = [](Stretches& stretches, float from, float to) {
        std::erase_if(stretches,
                      [&](auto& each) { return each.to <= from || each.from >= to || each.from >= each.to; });
        for (auto& each : stretches) {
            float texelsPerPixel = (each.texelTo - each.texelFrom) / (each.to - each.from);
            if (each.from < from) each.texelFrom += (from - std::exchange(each.from, from)) * texelsPerPixel;
            if (each.to > to) each.texelTo -= (std::exchange(each.to, to) - to) * texelsPerPixel;
        }
    };
    auto width = static_cast<float>(region.width), height = static_cast<float>(region.height);
    if (isSliced) {
        slice(columns_, box.size.x, width, tile.x, style.slice.left, style.slice.right);
        slice(rows_, box.size.y, height, tile.y, style.slice.top, style.slice.bottom);
    } else {
        repeat(columns_, box.size.x, width, tile.x, style.scroll.x);
        repeat(rows_, box.size.y, height, tile.y, -style.scroll.y);
    }
    Vec2 from, to = box.size, shown = box.size * std::min(style.fill, 1.f);
    switch (style.fillFrom) {
        case FillFrom::Left:
            to.x = shown.x;
            break;
        case FillFrom::Right:
            from.x = box.size.x - shown.x;
            break;
        case FillFrom::Top:
            to.y = shown.y;
            break;
        case FillFrom::Bottom:
            from.y = box.size.y - shown.y;
            break;
    }
    keep(columns_, from.x, to.x);
    keep(rows_, from.y, to.y);
    DrawGrid(box, region, Faded(style.tint));
}

void Painter::DrawOutline(const Picture& picture, const PixelBox& box, const PictureStyle& style) {
    int outset = std::max(1, Pixels(style.outlineWidth));
    auto region = pictures_.Pixels(picture, box.size, Pictures::Look::Silhouette, outset);
    if (IsStillDrawn(region)) return;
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
    PixelRect reach{static_cast<int>(corner.x + std::min({0.f, across.x, up.x, across.x + up.x})),
                    static_cast<int>(corner.y + std::min({0.f, across.y, up.y, across.y + up.y})),
                    static_cast<int>(corner.x + std::max({0.f, across.x, up.x, across.x + up.x})) + 1,
                    static_cast<int>(corner.y + std::max({0.f, across.y, up.y, across.y + up.y})) + 1};
    if (clips_.back().Intersection(reach).Empty()) return;
    auto region = pictures_.Pixels(picture, {across.Length(), up.Length()},
                                   sprite.grey ? Pictures::Look::Grey : Pictures::Look::Plain);
    if (IsStillDrawn(region)) return;
    auto x = static_cast<float>(region.x), y = static_cast<float>(region.y);
    AddQuad(list_, region.page, {corner + up, corner + up + across, corner + across, corner},
            {x, y, x + static_cast<float>(region.width), y + static_cast<float>(region.height)}, Faded(sprite.tint));
}

// ---- Texts

void Painter::DrawText(const TextLayout& text, const Rect& box) {
    if (ShowsNothing()) return;
    auto& style = text.Style();
    float outline = style.outline.a > 0 ? style.outlineWidth * Scale() : 0;
    if (style.shadow.a > 0)
        DrawGlyphs(text, box, {outline, style.shadowSoftness * Scale()}, style.shadowOffset, &style.shadow);
    if (outline > 0) DrawGlyphs(text, box, {outline}, {}, &style.outline);
    DrawGlyphs(text, box, {}, {}, nullptr);
    ForEachPart(text, box, text.Underlines(), &TextLayout::Line::firstUnderline, [&](auto& underline, Vec2 start) {
        Rect place = underline.place;
        DrawBox({start.x + place.x, start.y + place.y, place.width, std::max(place.height, 1 / Scale())}, {},
                RoundCorners::None, underline.color, underline.color);
    });
    ForEachPart(text, box, text.InlinePictures(), &TextLayout::Line::firstPicture, [&](auto& inlined, Vec2 start) {
        Rect place = inlined.place;
        DrawPicture(inlined.picture, {start.x + place.x, start.y + place.y, place.width, place.height},
                    {.tint = inlined.tint, .outline = style.pictureOutline, .outlineWidth = style.outlineWidth});
    });
}

void Painter::DrawGlyphs(const TextLayout& text, const Rect& box, const Fonts::GlyphLook& look, Vec2 offset,
                         const Color* color) {
    constexpr int sizeStep = 4;
    float scale = Scale();
    Vec2 right = transform_.x / transform_.x.Length(), down = transform_.y / -scale;
    // While a text grows or shrinks, it makes do with letters of a few sizes.
    bool changesSize = std::abs(scale - pixelsPerPoint_) > 1e-3f * pixelsPerPoint_;
    PremultipliedColor faded = color ? Faded(*color) : PremultipliedColor();
    const Color* lastColor = nullptr;
    ForEachPart(text, box, text.Glyphs(), &TextLayout::Line::firstGlyph, [&](auto& glyph, Vec2 start) {
        float size = glyph.size * scale;
        int pixelSize = std::max(1, static_cast<int>(std::lround(size)));
        if (changesSize) pixelSize = (pixelSize + sizeStep - 1) / sizeStep * sizeStep;
        float stretch = changesSize ? size / static_cast<float>(pixelSize) : 1;

        Vec2 pen = transform_.Apply(start + glyph.place + offset);
        auto ownLook = look;
        ownLook.bold = glyph.bold;
        ownLook.slanted = glyph.slanted;
        if (isUpright_ && !changesSize) {
            ownLook.shift = pen.x - std::floor(pen.x);
            pen = {std::floor(pen.x), std::round(pen.y)};
        }
        auto pixels = fonts_.Pixels(glyph.font, glyph.index, pixelSize, ownLook);
        auto& region = pixels.region;
        if (region.width == 0) return;
        if (!color && (!lastColor || *lastColor != glyph.color)) faded = Faded(*(lastColor = &glyph.color));

        auto width = static_cast<float>(region.width), height = static_cast<float>(region.height);
        Vec2 across = right * (width * stretch), along = down * (height * stretch);
        Vec2 corner = pen + right * (pixels.corner.x * stretch) - down * (pixels.corner.y * stretch);
        auto x = static_cast<float>(region.x), y = static_cast<float>(region.y);
        AddQuad(list_, region.page, {corner, corner + across, corner + across + along, corner + along},
                {x, y, x + width, y + height}, faded);
    });
}

// ---- Plain shapes

std::span<const Vec2> Painter::ToScreen(std::span<const Vec2> points) {
    points_.clear();
    for (auto point : points) points_.push_back(transform_.Apply(point));
    return points_;
}

void Painter::DrawPolygon(std::span<const Vec2> points, Color color) {
    if (!ShowsNothing()) AddPolygon(list_, ToScreen(points), Faded(color));
}

void Painter::DrawLine(std::span<const Vec2> points, float width, Color color) {
    if (!ShowsNothing()) AddLine(list_, ToScreen(points), width * Scale(), Faded(color));
}

void Painter::DrawCircle(Vec2 center, float radius, Color color) {
    if (ShowsNothing() || radius <= 0) return;
    int corners = std::clamp(static_cast<int>(4 * std::sqrt(radius * Scale())), 8, 96);
    points_.clear();
    for (int i = 0; i < corners; ++i) {
        float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(corners);
        points_.push_back(transform_.Apply(center + Vec2{std::cos(angle), std::sin(angle)} * radius));
    }
    AddPolygon(list_, points_, Faded(color));
}

void Painter::DrawTriangles(std::span<const Vertex> vertices, const Picture& picture) {
    if (ShowsNothing()) return;
    AtlasRegion region{list_.Page()};
    if (picture) region = pictures_.Pixels(picture, picture.Size() * Scale());
    if (picture && IsStillDrawn(region)) return;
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
