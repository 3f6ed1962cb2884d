#include "engine/widgets/Visuals.h"

#include "engine/data/Localization.h"
#include "engine/data/Record.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"

namespace mapwright {
namespace {

// A light, warm grey. A brighter colour gives a brighter grey.
Color Muted(Color color) {
    const float light = 0.35f + 0.55f * (0.3f * color.r + 0.59f * color.g + 0.11f * color.b);
    return {light * 1.02f, light * 0.99f, light * 0.95f, color.a};
}

bool IsPartOfDisabledButton(const Node& node) {
    for (auto* above = &node; above; above = above->Parent())
        if (!above->interactable && above->TryGet<Button>()) return true;
    return false;
}

// The width that a text leaves free: half the corners' radius on each side, if its node is also a pill or a card.
float FreeSides(const Node& node) {
    auto* shape = node.TryGet<Shape>();
    return shape ? std::min(shape->style.radius, node.Size().y / 2) : 0;
}

}  // namespace

void Shape::Draw(Painter& painter) {
    if (!muted && !IsPartOfDisabledButton(node)) return painter.DrawShape(node.LocalRect(), style);
    auto greys = style;
    for (auto* color : {&greys.fill, &greys.fillBottom, &greys.border}) *color = Muted(*color);
    greys.edge = {0, 0, 0, 0};  // flat, so that even colour-blind players can tell it from a green button
    greys.gloss = 0;
    painter.DrawShape(node.LocalRect(), greys);
}

void Glow::Fields(RecordFields& field) {
    field("color", color);
    field("core", core);
}

void Glow::Draw(Painter& painter) {
    constexpr int sides = 40, rings = 7;
    const Rect rect = node.LocalRect();
    const Vec2 radius{rect.width / 2, rect.height / 2};
    std::vector<Painter::Vertex> vertices;
    for (int side = 0; side < sides; ++side) {
        const std::array ways{Towards(360.f * static_cast<float>(side) / sides) * radius,
                              Towards(360.f * static_cast<float>(side + 1) / sides) * radius};
        auto add = [&](int way, int ring) {  // the first ring ends the core, and the last one is the rim
            const float part = static_cast<float>(std::max(ring, 0)) / rings, left = (1 - part) * (1 - part);
            const Vec2 place = ring < 0 ? Vec2{} : ways[static_cast<std::size_t>(way)] * Lerp(core, 1.f, part);
            vertices.push_back({rect.Center() + place, {color.r, color.g, color.b, color.a * left}, {}});
        };
        for (int ring = -1; ring < rings; ++ring)
            for (auto [way, out] : {std::pair{0, 0}, {1, 1}, {0, 1}, {0, 0}, {1, 0}, {1, 1}}) add(way, ring + out);
    }
    painter.DrawTriangles(vertices);
}

void Image::Fields(RecordFields& field) {
    std::string address = picture.Address();
    field("picture", address);
    if (field.Reading()) Set(address);
    style.Fields(field);
}

void Image::Set(std::string_view address) {
    if (address.empty())
        picture = {};
    else if (!picture || picture.Address() != address)
        picture = node.GetStage().pictures.Load(address, node.Path());
}

void Image::Draw(Painter& painter) {
    if (!muted && !IsPartOfDisabledButton(node)) return painter.DrawPicture(picture, node.LocalRect(), style);
    auto greys = style;
    greys.grey = true;
    painter.DrawPicture(picture, node.LocalRect(), greys);
}

float Image::ContentSize(Axis axis) { return picture ? Along(axis, picture.Size()) : 0; }

void Text::Fields(RecordFields& field) {
    field("text", text);
    field("key", key_);
    field("values", values_);
    field("smallestSize", smallestSize);
    style.Fields(field);
    if (field.Reading()) Translate();
}

void Text::SetKey(std::string_view key, std::vector<std::string> values) {
    key_ = key;
    values_ = std::move(values);
    Translate();
}

void Text::Translate() {
    if (!key_.empty()) text = Localized(key_, std::vector<std::string_view>(values_.begin(), values_.end()));
}

void Text::Settle() {
    auto& fonts = node.GetStage().fonts;
    const Vec2 box{std::max(0.f, node.Size().x - FreeSides(node)), node.Size().y};
    auto drawn = style;
    if (smallestSize > 0) {
        Fitted wanted{text, style, box, fitted_.size};
        if (wanted != fitted_) {
            wanted.size = FittingTextSize(fonts, text, style, box, smallestSize, style.size);
            fitted_ = std::move(wanted);
        }
        drawn.size = fitted_.size;
    }
    layout_.Set(fonts, text, drawn, box.x);
}

void Text::Draw(Painter& painter) {
    Settle();
    auto room = node.LocalRect();
    const float free = FreeSides(node);
    painter.DrawText(layout_, {room.x + free / 2, room.y, std::max(0.f, room.width - free), room.height});
}

// The natural width is that of the longest line before wrapping.
float Text::ContentSize(Axis axis) {
    if (axis == Axis::Vertical) {
        Settle();
        return layout_.Size().y;
    }
    auto natural = style;
    natural.wrap = TextWrap::None;
    unwrapped_.Set(node.GetStage().fonts, text, natural);
    return std::ceil(unwrapped_.Size().x + FreeSides(node));
}

void TouchArea::Fields(RecordFields& field) { field("polygon", polygon); }

// The point is inside if an odd number of edges lies to its right.
bool TouchArea::HasHoleAt(Vec2 point) const {
    if (polygon.empty()) return false;
    const auto rect = node.LocalRect();
    const Vec2 place{(point.x - rect.x) / rect.width, (point.y - rect.y) / rect.height};
    bool inside = false;
    for (std::size_t i = 0, before = polygon.size() - 1; i < polygon.size(); before = i++) {
        const auto a = polygon[i], b = polygon[before];
        if ((a.y > place.y) != (b.y > place.y) && place.x < a.x + (place.y - a.y) * (b.x - a.x) / (b.y - a.y))
            inside = !inside;
    }
    return !inside;
}

void Mask::Fields(RecordFields& field) { field("inset", inset); }

std::optional<Rect> Mask::Clip() const {
    const auto [x, y, width, height] = node.LocalRect();
    return Rect{x + inset.left, y + inset.bottom, std::max(0.f, width - inset.left - inset.right),
                std::max(0.f, height - inset.top - inset.bottom)};
}

}  // namespace mapwright
