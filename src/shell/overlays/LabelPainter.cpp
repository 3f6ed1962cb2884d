#include "shell/overlays/LabelPainter.h"

#include "services/core/texts/NumberText.h"

namespace mapwright {
namespace {

constexpr Color white{1, 1, 1, 1}, ink = Color::FromHex(0x3B2F2F), groove = Color::FromHex(0xD9D2C5);
constexpr Color shade = Color::FromHex(0x20303A, 0.22f);
constexpr Color green = Color::FromHex(0x4BC45F), good = Color::FromHex(0x2E9A48), red = Color::FromHex(0xD91414);

constexpr float widest = 172;  // a little less than a hex
constexpr float footHeight = 38, starSize = 26, starStep = 21;
constexpr float tokenSize = 48, ringSize = 60, arrowSize = 44;
constexpr float growthReach = 62;  // of a city's bar, to either side
constexpr float goodsIcon = 26, goodsText = 25, goodsGap = 3, goodsMargin = 9;

float FootOf(LabelDetail detail) { return detail == LabelDetail::Close ? -40 : -52; }

float StarsWidth(LevelStars stars) { return stars.count == 0 ? 0 : static_cast<float>(stars.count) * starStep + 14; }

// The round sign of what a mine or factory makes. To the right of it stand its stars, then the arrow.
Vec2 TokenPlace(const BuildingLabel& label, LabelDetail detail) {
    return {-(StarsWidth(label.stars) + (label.canUpgrade ? arrowSize * 0.6f : 0)) / 2, FootOf(detail)};
}

Vec2 ArrowPlace(const BuildingLabel& label, LabelDetail detail) {
    if (detail == LabelDetail::Far) return {0, FootOf(detail)};
    if (label.growth) return {growthReach, FootOf(LabelDetail::Middle)};
    return TokenPlace(label, detail) + Vec2{StarsWidth(label.stars) + (tokenSize + arrowSize) / 2 - 4, 0};
}

std::string CountText(Amount count) {
    constexpr Amount maxCounter = 99;
    return count > maxCounter ? fmt::format("{}+", maxCounter) : fmt::format("{}", count);
}

}  // namespace

LabelPainter::LabelPainter(Stage& stage, const ResourceSettingsProvider& resources)
    : stage_(stage), resources_(resources) {
    auto load = [&](std::string_view name) {
        return stage.pictures.Load(fmt::format("Assets/Pictures/{}.svg", name), "LabelPainter");
    };
    arrow_ = load("Icons/level_up");
    repair_ = load("Icons/repair");
    check_ = load("Icons/check");
    disc_ = load("Effects/disc");
    ring_ = load("Effects/ring");
    for (int i = 0; auto name : {"silver", "gold", "red"}) stars_[i++] = load(fmt::format("Icons/level_star_{}", name));
}

const Picture& LabelPainter::IconOf(ResourceId resource) {
    auto [found, isNew] = icons_.try_emplace(resource);
    if (auto* type = isNew ? resources_.TryGetResourceType(resource) : nullptr)
        found->second = stage_.pictures.Load(type->icon, "LabelPainter");
    return found->second;
}

void LabelPainter::DrawPill(Painter& painter, Vec2 middle, Vec2 size, Color fill) {
    painter.DrawShape(
        {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y},
        {.fill = fill, .radius = size.y / 2, .shadow = shade, .shadowOffset = {0, -4}, .shadowSoftness = 5});
}

float LabelPainter::WidthOf(const std::string& text, float size) {
    text_.Set(stage_.fonts, text, {.size = size});
    return text_.Size().x;
}

void LabelPainter::DrawText(Painter& painter, const std::string& text, Vec2 leftMiddle, float size, Color color) {
    text_.Set(stage_.fonts, text, {.size = size, .color = color, .horizontal = HorizontalAlign::Left});
    painter.DrawText(text_, {leftMiddle.x, leftMiddle.y - size, text_.Size().x, 2 * size});
}

void LabelPainter::DrawIcon(Painter& painter, const Picture& picture, Vec2 middle, float size) {
    painter.DrawPicture(picture, {middle.x - size / 2, middle.y - size / 2, size, size}, {.fit = PictureFit::Inside});
}

void LabelPainter::DrawPrice(Painter& painter, const PriceAward& price, Color textColor, Ground ground,
                             LabelDetail detail) {
    constexpr float height = 52, icon = 36, gap = 8, margin = 12, size = 38;
    const auto text = ToKFormat(price.amount);
    const float width = 2 * margin + icon + gap + WidthOf(text, size) + 4;
    const float readable = detail == LabelDetail::Far ? 1.2f : 1;
    const float scale = std::min(readable, widest / width);
    painter.Within({{scale, 0}, {0, scale}, {0, ground == Ground::Built ? FootOf(LabelDetail::Middle) : 0}}, [&] {
        DrawPill(painter, {}, {width, height});
        DrawIcon(painter, IconOf(price.currency), {margin + icon / 2 - width / 2, 0}, icon);
        DrawText(painter, text, {margin + icon + gap - width / 2, 0}, size, textColor);
    });
}

void LabelPainter::DrawStars(Painter& painter, LevelStars stars, Vec2 leftMiddle) {
    for (int i = 0; i < stars.count; ++i)
        DrawIcon(painter, stars_[static_cast<int>(stars.kind)],
                 leftMiddle + Vec2{(static_cast<float>(i) + 0.5f) * starStep, 0}, starSize);
}

// One row of what a factory needs or a quest still waits for, each with its count, or of what a warehouse holds.
void LabelPainter::DrawGoods(Painter& painter, const BuildingLabel& label, Vec2 middle, float size) {
    const bool isCounted = label.takesDeliveries || !label.product.Empty();
    auto textOf = [&](Amount count) { return label.takesDeliveries ? ToKFormat(count) : CountText(count); };
    float width = 2 * goodsMargin - goodsGap;
    for (std::size_t i = 0; i < label.goodsCount; ++i)
        width +=
            goodsIcon + goodsGap + (isCounted ? WidthOf(textOf(label.goods[i].count), goodsText) + 2 * goodsGap : 0);
    const float scale = std::min(size, widest / width);
    painter.Within({{scale, 0}, {0, scale}, middle}, [&] {
        DrawPill(painter, {}, {width, 34});
        float x = goodsMargin - width / 2;
        for (std::size_t i = 0; i < label.goodsCount; ++i) {
            auto& goods = label.goods[i];
            DrawIcon(painter, IconOf(goods.resource), {x + goodsIcon / 2, 0}, goodsIcon);
            x += goodsIcon + goodsGap;
            if (!isCounted) continue;
            const auto text = textOf(goods.count);
            DrawText(painter, text, {x, 0}, goodsText, goods.count > 0 ? ink : red);
            x += WidthOf(text, goodsText) + 2 * goodsGap;
        }
    });
}

void LabelPainter::DrawDeliveries(Painter& painter, const BuildingLabel& label) {
    const Vec2 place{0, FootOf(LabelDetail::Middle)};
    if (label.goodsCount > 0) return DrawGoods(painter, label, place, 1.4f);
    DrawPill(painter, place, {arrowSize, arrowSize}, green);
    DrawIcon(painter, check_, place, arrowSize * 0.7f);
}

// A city's level, the next one, and how far it is. Once it can grow, the arrow takes the next one's place.
void LabelPainter::DrawGrowth(Painter& painter, const BuildingLabel::Growth& growth) {
    constexpr float size = 28, bar = 62, barHeight = 14, gap = 8, margin = 12;
    const auto now = fmt::format("{}", growth.level), next = fmt::format("{}", growth.level + 1);
    const float left = WidthOf(now, size), right = WidthOf(next, size);
    const float width = 2 * (margin + gap) + left + bar + right;
    const float y = FootOf(LabelDetail::Middle);
    float x = -width / 2 + margin;
    DrawPill(painter, {0, y}, {width, footHeight});
    DrawText(painter, now, {x, y}, size, ink);
    x += left + gap;
    painter.DrawShape({x, y - barHeight / 2, bar, barHeight}, {.fill = groove, .radius = barHeight / 2});
    if (growth.progress > 0)
        painter.DrawShape({x, y - barHeight / 2, barHeight + (bar - barHeight) * growth.progress, barHeight},
                          {.fill = green, .radius = barHeight / 2});
    if (growth.progress < 1) DrawText(painter, next, {x + bar + gap, y}, size, Lerp(ink, groove, 0.5f));
}

void LabelPainter::DrawBuilding(Painter& painter, const BuildingLabel& label, LabelDetail detail, float warning) {
    if (label.takesDeliveries) return DrawDeliveries(painter, label);
    if (detail != LabelDetail::Far) {
        if (!label.product.Empty()) {
            const Vec2 token = TokenPlace(label, detail);
            if (const float width = StarsWidth(label.stars); width > 0) {
                DrawPill(painter, token + Vec2{width / 2 + tokenSize / 4, 0}, {width + tokenSize / 2, footHeight - 6});
                DrawStars(painter, label.stars, token + Vec2{tokenSize / 2 + 3, 0});
            }
            DrawIcon(painter, disc_, token, tokenSize);
            painter.DrawPicture(ring_, {token.x - ringSize / 2, token.y - ringSize / 2, ringSize, ringSize},
                                {.tint = Lerp(groove, red, warning)});
            DrawIcon(painter, label.isStopped ? repair_ : IconOf(label.product), token, tokenSize * 0.74f);
        }
        if (label.growth) DrawGrowth(painter, *label.growth);
        if (label.goodsCount > 0 && detail == LabelDetail::Close)
            DrawGoods(painter, label, {0, FootOf(detail) - (label.product.Empty() ? 0.f : 36.f)}, 1);
    }
    if (label.canUpgrade) DrawIcon(painter, arrow_, ArrowPlace(label, detail), arrowSize);
}

void LabelPainter::DrawProgress(Painter& painter, const BuildingLabel& label, LabelDetail detail, float progress) {
    const Vec2 token = TokenPlace(label, detail);
    painter.DrawPicture(ring_, {token.x - ringSize / 2, token.y - ringSize / 2, ringSize, ringSize},
                        {.tint = green, .fillFrom = FillFrom::Bottom, .fill = progress});
}

void LabelPainter::DrawGain(Painter& painter, ResourceId resource, Amount amount) {
    constexpr float icon = 38, size = 42, gap = 5, start = 30;
    const auto text = ToKFormat(amount);
    const float left = -(icon + gap + WidthOf(text, size)) / 2;
    DrawIcon(painter, IconOf(resource), {left + icon / 2, start}, icon);
    text_.Set(stage_.fonts, text,
              {.size = size, .color = good, .horizontal = HorizontalAlign::Left, .outline = white, .outlineWidth = 4});
    painter.DrawText(text_, {left + icon + gap, start - size, text_.Size().x, 2 * size});
}

}  // namespace mapwright
