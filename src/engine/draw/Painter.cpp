#include "engine/draw/Painter.h"

#include <numbers>

namespace mapwright {
namespace {

// How much of a pixel a box covers if the pixel's middle lies `distance` outside the box's edge.
float Coverage(float distance, float softness) {
    if (softness == 0) return std::clamp(0.5f - distance, 0.f, 1.f);
    float share = std::clamp(0.5f - distance / softness, 0.f, 1.f);
    return share * share * (3 - 2 * share);
}

// The point that the places in a line are relative to: the line's left end, at the top of the whole text.
Vec2 LineStart(const TextLayout& text, const TextLayout::Line& line, const Rect& box) {
    auto share = [](auto align) { return static_cast<float>(align) / 2; };
    auto& style = text.Style();
    return {box.x + (box.width - line.width) * share(style.horizontal),
            box.y + box.height - (box.height - text.Size().y) * share(style.vertical)};
}

// Calls `visit` for each of these parts, with the start of its line.
template <class Part, class Visit>
void ForEachPart(const TextLayout& text, const Rect& box, const std::vector<Part>& parts,
                 std::uint32_t TextLayout::Line::* first, Visit visit) {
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
    const float half = std::min({box.size.x / 2, box.size.y / 2, 1e6f});
    corner.radius = std::min(corner.radius, static_cast<int>(half));
    if (rounded == RoundCorners::None) corner.radius = 0;
    // The corner's pixels must fit into the atlas.
    corner.softness = std::clamp(corner.softness, 0, Atlas::largestSide / 4);
    const int most = Atlas::largestSide / 2 - corner.Outside();
    corner.radius = std::clamp(corner.radius, 0, most);
    corner.ring = std::clamp(corner.ring, 0, most);
    auto& region = CornerPixels(corner);
    auto outside = static_cast<float>(corner.Outside()), middle = static_cast<float>(region.width) / 2;
    // Hard edges on whole pixels need no smoothing, so the texels outside the box are left out.
    bool isCrisp = isUpright_ && corner.softness == 0;
    float shown = isCrisp ? 0 : outside;
    auto cut = [&](Stretches& stretches, float length, bool roundStart, bool roundEnd) {
        float inner = std::min(middle - outside, length / 2);
        float start = roundStart ? inner : 0, end = roundEnd ? length - inner : length;
        stretches.clear();
        if (roundStart) stretches.push_back({-shown, start, outside - shown, outside + inner});
        if (end > start) stretches.push_back({start, end, middle, middle});
        if (roundEnd)
            stretches.push_back({end, length + shown, 2 * middle - outside - inner, 2 * middle - outside + shown});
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
    Vec2 right = transform_.x / scale, down = transform_.y / -scale;
    // While a text grows or shrinks, its letters are drawn in only a few sizes, and stretched.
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

}  // namespace mapwright
