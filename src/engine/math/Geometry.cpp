#include "engine/math/Geometry.h"

#include "engine/base/ReadNumber.h"
#include "engine/data/Record.h"

namespace mapwright {
namespace {

Color::Names namedColors;

}  // namespace

float DistanceToLine(Vec2 point, Vec2 start, Vec2 end) {
    const Vec2 way = end - start;
    const float along = std::clamp(Dot(point - start, way) / std::max(way.SquaredLength(), 1e-6f), 0.f, 1.f);
    return (start + way * along - point).Length();
}

void Color::SetNames(Names names) { namedColors = std::move(names); }

std::optional<Color> Color::FromText(std::string_view text) {
    float opacity = 1;
    if (text.ends_with('%')) {
        const auto space = text.rfind(' ');
        const auto percent = ReadNumber<int>(text.substr(space + 1, text.size() - space - 2));
        if (space == text.npos || !percent) return std::nullopt;
        opacity = static_cast<float>(*percent) / 100;
        text = text.substr(0, space);
    }
    if (text.starts_with('#')) {
        const auto number = ReadNumber<std::uint32_t>(text.substr(1), 16);
        if (!number || (text.size() != 7 && text.size() != 9)) return std::nullopt;
        if (text.size() == 7) return Color::FromHex(*number, opacity);
        return Color::FromHex(*number >> 8, opacity * static_cast<float>(*number & 255) / 255);
    }
    for (auto& [name, color] : namedColors)
        if (EqualsIgnoringCase(name, text)) return Color{color.r, color.g, color.b, color.a * opacity};
    return std::nullopt;
}

std::string Color::Text() const {
    auto byte = [](float part) { return std::lround(std::clamp(part, 0.f, 1.f) * 255); };
    auto text = fmt::format("#{:02X}{:02X}{:02X}", byte(r), byte(g), byte(b));
    return byte(a) == 255 ? text : text + fmt::format("{:02X}", byte(a));
}

void Color::Fields(RecordFields& field) {
    auto text = Text();
    field(text);
    if (!field.Reading()) return;
    if (auto color = FromText(text))
        *this = *color;
    else
        field.Refuse("a colour, like #FFC93C or one of the named ones", text);
}

namespace {

// Points are also read from lists, and from one number for all parts.
void ReadPoint(RecordFields& field, std::initializer_list<std::pair<std::string_view, float*>> parts) {
    Json tree;
    field(tree);
    for (std::size_t i = 0; auto& [name, value] : parts) {
        if (tree.IsObject()) {
            field(name, *value);
            continue;
        }
        auto& part = tree.IsArray() ? tree[i++] : tree;
        if (auto number = part.AsFloat())
            *value = static_cast<float>(*number);
        else if (!part.IsNull())
            field.Refuse("a number", part.Write());
    }
}

}  // namespace

void Vec2::Fields(RecordFields& field) {
    if (field.Reading()) return ReadPoint(field, {{"x", &x}, {"y", &y}});
    field("x", x);
    field("y", y);
}

void Vec3::Fields(RecordFields& field) {
    if (field.Reading()) return ReadPoint(field, {{"x", &x}, {"y", &y}, {"z", &z}});
    field("x", x);
    field("y", y);
    field("z", z);
}

}  // namespace mapwright
